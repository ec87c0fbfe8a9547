import { Injectable } from '@angular/core';

/** Holds the user's preferences and keeps them in step with the server. */
@Injectable({ providedIn: 'root' })
export class PreferenceService {
  /** The versions of the nodes that are held here, as logins tell them to the server. */
  getVersionArray(): string {
    return 'w0,s0,p0';
  }
}
