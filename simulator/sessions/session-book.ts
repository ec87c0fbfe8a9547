import type { Clock, Timer } from '../clock/clock';
import { SecretKeys } from './secret-keys';
import type { Device, Session, Sessions } from './sessions';

/** How long a session waits for its user after the line broke. */
const KEPT_AFTER_LOSS_MS = 5 * 60_000;
const REFRESH_TOKEN_SECONDS = 8 * 3600;
/** A client whose answer got lost asks again with the token that was just replaced. */
const REPLACED_TOKEN_MS = 60_000;

export interface TokenPair {
  readonly accessToken: string;
  /** Seconds, like that of the refresh token. */
  readonly accessTokenExpireTime: number;
  readonly refreshToken: string;
  readonly refreshTokenExpireTime: number;
}

type EndListener = (session: Session, reason: string) => void;

/** The sessions of one environment and every key that opens them. */
export class SessionBook implements Sessions {
  private readonly live = new Set<Session>();
  private readonly sessionIds: SecretKeys<Session>;
  private readonly accessTokens: SecretKeys<Session>;
  private readonly refreshTokens: SecretKeys<Session>;
  private readonly priceTokens: SecretKeys<Session>;
  private readonly accessSeconds = new Map<Session, number>();
  private readonly losses = new Map<Session, Timer>();
  private readonly listeners = new Set<EndListener>();
  private opened = 0;

  constructor(
    private readonly clock: Clock,
    private readonly environment: string,
  ) {
    this.sessionIds = new SecretKeys(clock);
    this.accessTokens = new SecretKeys(clock);
    this.refreshTokens = new SecretKeys(clock);
    this.priceTokens = new SecretKeys(clock);
  }

  open(userId: string, device?: Device): Session {
    this.opened += 1;
    const session: Session = {
      id: `${this.environment}-${this.opened}`,
      userId,
      environment: this.environment,
      device,
    };
    this.live.add(session);
    return session;
  }

  /** Gives the session a new `SESN_ID`; an older one ends. */
  issueSessionId(session: Session): string {
    this.sessionIds.revoke(session);
    return this.sessionIds.issue(session);
  }

  issuePriceToken(session: Session): string {
    return this.priceTokens.issue(session);
  }

  issueTokens(session: Session, accessTokenExpireTime: number): TokenPair {
    this.accessSeconds.set(session, accessTokenExpireTime);
    return {
      accessToken: this.accessTokens.issue(session, accessTokenExpireTime * 1000),
      accessTokenExpireTime,
      refreshToken: this.refreshTokens.issue(session, REFRESH_TOKEN_SECONDS * 1000),
      refreshTokenExpireTime: REFRESH_TOKEN_SECONDS,
    };
  }

  renewTokens(refreshToken: string): TokenPair | undefined {
    const session = this.refreshTokens.find(refreshToken);
    if (!session) return undefined;
    this.refreshTokens.shorten(refreshToken, REPLACED_TOKEN_MS);
    if (this.losses.has(session)) this.awaitLine(session);
    return this.issueTokens(session, this.accessSeconds.get(session) ?? 0);
  }

  session(sessionId: string): Session | undefined {
    return this.sessionIds.find(sessionId);
  }

  bearer(token: string): Session | undefined {
    return this.sessionIds.find(token) ?? this.accessTokens.find(token);
  }

  accessToken(token: string): Session | undefined {
    return this.accessTokens.find(token);
  }

  priceToken(token: string): Session | undefined {
    return this.priceTokens.find(token);
  }

  ofUser(userId: string): readonly Session[] {
    return [...this.live].filter(session => session.userId === userId);
  }

  /** Signs a device out; false when it has no session. */
  endDevice(userId: string, deviceId: string): boolean {
    const sessions = this.ofUser(userId).filter(({ device }) => device?.id === deviceId);
    for (const session of sessions) this.end(session, 'This device was signed out from another one.');
    return sessions.length > 0;
  }

  isLive(session: Session): boolean {
    return this.live.has(session);
  }

  /** There is no line to the user: the session ends unless he comes (back) in time. */
  awaitLine(session: Session): void {
    if (!this.live.has(session)) return;
    this.losses.get(session)?.cancel();
    this.losses.set(
      session,
      this.clock.after(KEPT_AFTER_LOSS_MS, () => this.end(session, 'Your session has ended.')),
    );
  }

  resumed(session: Session): void {
    this.losses.get(session)?.cancel();
    this.losses.delete(session);
  }

  /** Ends the life of the user's access tokens, as time would. */
  expireAccessTokens(userId: string): void {
    for (const session of this.ofUser(userId)) this.accessTokens.revoke(session);
  }

  end(session: Session, reason: string): void {
    if (!this.live.delete(session)) return;
    this.resumed(session);
    this.accessSeconds.delete(session);
    for (const keys of [this.sessionIds, this.accessTokens, this.refreshTokens, this.priceTokens]) keys.revoke(session);
    for (const listener of this.listeners) listener(session, reason);
  }

  onEnd(listener: EndListener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }
}
