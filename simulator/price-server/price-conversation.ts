import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceAuthFields, PriceLogin } from '@protocol/price/login';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readPriceRequest, ReceivedPriceRequest } from '@protocol/price/read-request';
import { PRICE_PULSE, PriceRequest } from '@protocol/price/request';
import type { Customer } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import { logFailure, type Log } from '../server/log';
import { isTooDeep } from '../server/nesting';
import type { ClientSocket, Conversation, SocketChannel } from '../server/routes';
import type { Session } from '../sessions/sessions';
import type { PriceSessions } from './price-sessions';

/** Close code for whoever asks without a login, and when the session behind the login is over. */
const NOT_LOGGED_IN = 4401;

export interface LoggedIn {
  readonly session: Session;
  readonly customer: Customer;
}

/** What all price sockets of an environment share. */
export interface PriceGround {
  readonly environment: Environment;
  readonly priceSessions: PriceSessions;
  readonly log: Log;
}

/** What the two price sockets do differently after their common login. */
export interface PriceChannel {
  readonly name: SocketChannel;
  /** First letters of the session ids. */
  readonly sessionPrefix: string;
  /** What the login answer says beside the session id. */
  welcome(user: LoggedIn, login: PriceLogin): Readonly<Record<string, unknown>>;
  answer(request: PriceRequest, user: LoggedIn): void;
  closed(): void;
}

/** The kind belongs to the name of common data: "99/12". */
export function messageName({ MT, TYP }: Pick<PriceRequest, 'MT' | 'TYP'>): string {
  return MT === PriceMessageTypes.CommonDataRequest && TYP !== undefined ? `${MT}/${TYP}` : String(MT);
}

/** One price socket: login by token first, then the requests of its channel. */
export class PriceConversation implements Conversation {
  private user: LoggedIn | undefined;
  private readonly stopListening: () => void;

  constructor(
    private readonly ground: PriceGround,
    private readonly socket: ClientSocket,
    private readonly channel: PriceChannel,
  ) {
    this.stopListening = ground.environment.sessions.onEnd(session => {
      if (session.id === this.user?.session.id) this.socket.close(NOT_LOGGED_IN, 'Session ended');
    });
  }

  text(frame: string): void {
    if (isTooDeep(frame)) return this.refuse({});
    const received = readPriceRequest(frame);
    if (!received.ok) return this.refuse({ MT: received.type, TKN: received.token });
    switch (received.kind) {
      case 'pulse':
        return this.socket.send(PRICE_PULSE, String(PriceMessageTypes.Pulse));
      case 'login':
        return this.logIn(received.login);
      case 'request':
        return this.answer(received);
    }
  }

  closed(): void {
    this.stopListening();
    this.channel.closed();
  }

  private logIn(login: PriceLogin): void {
    const reason = this.ground.environment.faults.refusal(String(PriceMessageTypes.Login));
    const user = reason === undefined ? (this.user ?? this.identify(login)) : undefined;
    if (!user) return this.sendLogin({ STS: 0, RSN: reason ?? 'Unknown or expired token' });
    this.user = user;
    this.socket.identify(user.session.userId);
    const former = login[PriceAuthFields.UserSession];
    const id = this.ground.priceSessions.open(user.session, this.channel.sessionPrefix, former);
    this.sendLogin({ STS: 1, [PriceAuthFields.UserSession]: id, ...this.channel.welcome(user, login) });
  }

  /** The token decides who logs in; a user id that says otherwise is refused. */
  private identify(login: PriceLogin): LoggedIn | undefined {
    const { sessions, accounts } = this.ground.environment;
    const session = sessions.priceToken(login[PriceAuthFields.SSOToken] ?? '');
    const customer = session && accounts.customer(session.userId);
    const claimed = login[PriceAuthFields.UserId] ?? customer?.userId;
    return session && customer && claimed === customer.userId ? { session, customer } : undefined;
  }

  private answer({ request }: Extract<ReceivedPriceRequest, { kind: 'request' }>): void {
    if (!this.user) return this.socket.close(NOT_LOGGED_IN, 'Log in first');
    const reason = this.ground.environment.faults.refusal(messageName(request));
    if (reason !== undefined) return this.refuse(request, reason);
    try {
      this.channel.answer(request, this.user);
    } catch (error) {
      logFailure(this.ground.log, `Price request ${request.MT}`, error);
      this.refuse(request, 'The request could not be carried out');
    }
  }

  /** Common data of all kinds have one type: the client knows by `TYP` whose answer it is. */
  private refuse({ MT, TKN, TYP }: Partial<PriceRequest>, reason?: string): void {
    const kind = MT === PriceMessageTypes.CommonDataRequest ? { TYP } : {};
    const name = MT === undefined ? undefined : messageName({ MT, TYP });
    this.socket.send(JSON.stringify({ MT, TKN, ...kind, STC: PriceAnswerStatus.Failed, DSC: reason }), name);
  }

  private sendLogin(answer: Readonly<Record<string, unknown>>): void {
    this.socket.send(JSON.stringify({ MT: PriceMessageTypes.Login, ...answer }), String(PriceMessageTypes.Login));
  }
}
