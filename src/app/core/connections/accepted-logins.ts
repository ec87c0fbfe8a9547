import { Injectable } from '@angular/core';
import { Observable, Subject, filter } from 'rxjs';
import { Channels } from '@protocol/codes/connections';

/** For those who only need to know when a line is there, not the lines themselves. */
@Injectable({ providedIn: 'root' })
export class AcceptedLogins {
  /** Emits a channel each time a login on it has been accepted, also when a lost line is back. */
  readonly channels = new Subject<Channels>();

  on(channel: Channels): Observable<Channels> {
    return this.channels.pipe(filter(accepted => accepted === channel));
  }
}
