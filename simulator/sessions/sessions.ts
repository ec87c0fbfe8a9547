/** How a login ends: the codes of the table "Login answers" (1 good, 3 one-time password, 14 server full ...). */
export interface LoginOutcome {
  readonly status: number;
  readonly reason?: string;
  readonly userId?: string;
  /** What the client sends as `SESN_ID`; it is told this once. */
  readonly sessionId?: string;
  readonly otpId?: string;
  /** Seconds until another try is worth while. */
  readonly retryTime?: number;
}

/** What a login says of the device that it comes from. */
export interface Device {
  readonly id: string;
  readonly name: string;
}

export interface Session {
  /** Tells sessions apart; no secret, and nothing that a client could use. */
  readonly id: string;
  readonly userId: string;
  /** "live" or "demo". */
  readonly environment: string;
  readonly device?: Device;
}

/** Logins, tokens and their ends. Tokens leave only in the answer that creates them and are kept as hashes. */
export interface Sessions {
  /** The session behind a `SESN_ID`. */
  session(sessionId: string): Session | undefined;
  /** The session behind a bearer: the session id in the socket form, the access token in the REST form. */
  bearer(token: string): Session | undefined;
  /** The session whose login gave this price token, while it lives. */
  priceToken(token: string): Session | undefined;
  /** Told once when a session is over, with the reason to show. */
  onEnd(listener: (session: Session, reason: string) => void): () => void;
}
