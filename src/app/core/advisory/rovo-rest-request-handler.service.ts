import { Injectable } from '@angular/core';

/** What every request to the advisory back end carries; the interceptor adds the session. */
@Injectable({ providedIn: 'root' })
export class RovoRestRequestHandlerService {
  generateRovoQueryHeaders(): Readonly<Record<string, string>> {
    return { 'Content-Type': 'application/json' };
  }
}
