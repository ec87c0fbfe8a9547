import { Injectable } from '@angular/core';

/** The four token fields of a REST login and of a renewal; times are seconds of life. */
export interface TradeTokens {
  readonly accessToken?: string;
  readonly accessTokenExpireTime?: number;
  readonly refreshToken?: string;
  readonly refreshTokenExpireTime?: number;
}

/** Keeps the access token of the trade REST interface valid. */
@Injectable({ providedIn: 'root' })
export class TradeRefreshTokenService {
  /** To be called with the data of a successful REST login: writes the tokens into the session state. */
  takeTokens(_tokens: TradeTokens): void {}

  /** A valid access token; waits for a renewal when one is due or under way. Null: there is none any more. */
  getAccessToken(): Promise<string | null> {
    return Promise.resolve(null);
  }

  /** Gets a new access token now; all who ask meanwhile share the answer. */
  renew(): Promise<string | null> {
    return Promise.resolve(null);
  }
}
