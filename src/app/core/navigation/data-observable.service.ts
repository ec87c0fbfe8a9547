import { Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';
import { SessionEndService } from '../events/session-end.service';

/** Carries one value between the cash screens; who listens later gets the latest. */
@Injectable({ providedIn: 'root' })
export class DataObservableService<T = unknown> {
  private dataObs$ = new ReplaySubject<T>(1);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.dataObs$.complete();
      this.dataObs$ = new ReplaySubject<T>(1);
    });
  }

  getData(): Observable<T> {
    return this.dataObs$.asObservable();
  }

  updateData(data: T): void {
    this.dataObs$.next(data);
  }
}
