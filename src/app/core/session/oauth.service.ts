import { Injectable } from '@angular/core';

/** The place for a login by OAuth. None of our back ends offers one. */
@Injectable({ providedIn: 'root' })
export class OAuthService {
  initiateOAuth(_parameter: string, _initialisationVector: string): void {}
}
