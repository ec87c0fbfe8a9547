/*
 * Carries trade messages between sockets and handlers. A frame becomes a request, its session is
 * checked, a handler is chosen by group and type, and the answer goes back on the same line.
 * Pushes, broadcasts and farewells take the other way: they find the lines of logged-in sessions
 * and are written without a request. The line ties both ways together, since it holds the session
 * and the last language of its socket.
 */
import { readTradeRequest, TradeAnswerHeader, writeTradeAnswer } from '@protocol/trade/envelope';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { answerTypeOf } from '@protocol/trade/request-messages';
import type { TradeRecord } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import { logFailure, type Log } from '../server/log';
import { isTooDeep } from '../server/nesting';
import type { ClientSocket, Conversation, SocketChannel } from '../server/routes';
import type { Session } from '../sessions/sessions';
import { AuthenticationTable, authenticationHandlers } from './authentication/authentication';
import { HandlerGroup, Push, TradeAnswer, TradeCall, TradeHandler, TradeHandlers, WRONG_PARAMETERS } from './handlers';
import { HeldPushes } from './held-pushes';
import { inLanguage } from './language';
import { concernsOnly } from './own-accounts';
import { TradeLine, TradeLines } from './trade-line';

/**
 * Names no group, type or request, because it is sent when nothing could be read from a frame. The
 * endpoints also use it for a client that sends too many requests.
 */
const UNREADABLE = writeTradeAnswer({ responseStatus: 0, errorCode: TradeErrorCodes.InvalidRequest });

/** The trade sockets of one environment: reads envelopes, checks the session, asks the handler and sends the answer. */
export class TradeServer {
  /**
   * An arrow field keeps `this` when the function is handed to handler groups. The lines are
   * looked up inside the callback, so a push that was held goes to the socket that the session has
   * by then.
   */
  readonly push: Push = (userId, group, type, header, data, requestId) => {
    this.held.send(userId, requestId, () => {
      for (const line of this.lines.ofUser(userId)) this.write(line, group, type, header, data);
    });
  };

  private readonly lines = new TradeLines();
  private readonly held = new HeldPushes();
  private readonly handlers = new TradeHandlers();
  private readonly authentication: AuthenticationTable;

  constructor(
    private readonly environment: Environment,
    private readonly log: Log,
  ) {
    // Authentication works on the same lines that pushes and broadcasts read. The field
    // initialisers run before this body, so `lines` already exists.
    this.authentication = authenticationHandlers(environment, this.lines);
    this.openEndpoint('/trade', 'Trade');
    this.openEndpoint('/trade-push', 'TradePush');
    environment.access.sessions.onEnd((session, reason) => this.sayGoodbye(session, reason));
  }

  add(group: TradeMetaGroups, handlers: HandlerGroup): void {
    this.handlers.add(group, handlers(this.environment, this.push));
  }

  /** Sends the same message to everybody who is logged in; `read` is asked only if there is somebody. */
  broadcast(group: number, type: number, read: () => TradeRecord): void {
    const lines = this.lines.all();
    const data = lines.length > 0 ? read() : {};
    for (const line of lines) this.write(line, group, type, {}, data);
  }

  private openEndpoint(path: string, channel: SocketChannel): void {
    this.environment.routes.socket({
      path,
      channel,
      tooManyRequests: UNREADABLE,
      open: socket => this.converse(socket),
    });
  }

  /**
   * The line is created with the socket and shared by both callbacks, so session and language
   * outlast a single request.
   */
  private converse(socket: ClientSocket): Conversation {
    const line: TradeLine = { socket, session: undefined, language: undefined };
    return {
      text: frame => void this.receive(line, frame),
      closed: code => this.closed(line, code),
    };
  }

  private async receive(line: TradeLine, frame: string): Promise<void> {
    // The depth is checked on the raw text, so a frame that is nested too deeply is never parsed.
    const request = isTooDeep(frame) ? undefined : readTradeRequest(frame);
    if (!request?.ok) {
      line.socket.send(UNREADABLE);
      return;
    }
    const { header, data } = request;
    // A request without a language keeps the one named before, which later pushes on this line
    // then use.
    line.language = header.language ?? line.language;
    // This has to come before the handler runs, because a handler may push while it works.
    // `answered` reports that the answer is out, or that there will be none.
    const answered = this.held.begin(line.session?.userId, header.clientRequestId);
    const reply = (answer: TradeAnswer | undefined): void => this.reply(line, header, answer, answered);
    try {
      const answer = this.answer(line, header, data);
      // An answer that is there at once leaves at once: requests are answered in their order.
      reply(answer instanceof Promise ? await answer : answer);
    } catch (error) {
      logFailure(this.log, `${header.messageGroup}/${header.messageType}`, error);
      // A handler that throws or rejects still gives its client an answer, and the socket goes on.
      reply({ errorCode: TradeErrorCodes.SystemError, rejectReason: 'The request could not be carried out' });
    }
  }

  /**
   * System and authentication requests work without a session; authentication gets the line
   * itself, because a login has no session yet. For other groups the session is checked before the
   * type, so an unknown type sent without a session gets the login error.
   */
  private answer(
    line: TradeLine,
    header: TradeCall,
    data: TradeRecord,
  ): TradeAnswer | undefined | Promise<TradeAnswer | undefined> {
    const { messageGroup: group, messageType: type } = header;
    if (group === (TradeMetaGroups.System as number)) return type === 1 ? {} : unknownType;
    if (group === (TradeMetaGroups.Authentication as number)) {
      const handler = this.authentication[type];
      return handler ? (this.refusal(header) ?? handler(line, data, header)) : unknownType;
    }
    const session = this.sessionOf(line, header);
    // Only a session has a `userId`; without one the value is the refusal, which goes out as it
    // is.
    if (!('userId' in session)) return session;
    const handler = this.handlers.find(group, type);
    return handler ? this.carryOut(handler, session, data, header) : unknownType;
  }

  private carryOut(
    handler: TradeHandler,
    session: Session,
    data: TradeRecord,
    header: TradeCall,
  ): TradeAnswer | Promise<TradeAnswer> {
    // Orders are refused by their own handler, because also a refused order has a record.
    if (header.messageGroup === (TradeMetaGroups.Trading as number)) return handler(session, data, header);
    // Ownership comes before the configured refusals, so a request for a foreign account gets the
    // same answer whether or not a fault is set for its type.
    if (!concernsOnly(this.environment.accounts, session.userId, data)) return WRONG_PARAMETERS;
    return this.refusal(header) ?? handler(session, data, header);
  }

  private refusal({ messageGroup, messageType }: TradeCall): TradeAnswer | undefined {
    const reason = this.environment.faults.refusal(`${messageGroup}/${messageType}`);
    return reason === undefined ? undefined : { responseStatus: 0, rejectReason: reason };
  }

  /** The session of this socket, when the request names no other one and no other user. */
  private sessionOf(line: TradeLine, header: TradeCall): Session | TradeAnswer {
    const named = header.sessionId === undefined ? undefined : this.environment.sessions.session(header.sessionId);
    // Code 3 covers two cases: no id at all, or a live session named on a socket that has none. An
    // unknown or ended id falls through to code 2 below.
    if (header.sessionId === undefined || (!line.session && named)) {
      return { errorCode: TradeErrorCodes.NonAuthReqWhenUserNotAuthenticatedYet, rejectReason: 'Please log in first' };
    }
    const isOwn = line.session !== undefined && named === line.session;
    // The user id may be left out, but one that is sent must match the session.
    if (isOwn && (header.userId === undefined || header.userId === named.userId)) return named;
    return {
      errorCode: TradeErrorCodes.SessionValidationFailed,
      rejectReason: 'Your session has ended. Please log in again.',
    };
  }

  private reply(line: TradeLine, header: TradeCall, answer: TradeAnswer | undefined, answered: () => void): void {
    const { messageGroup, messageType } = header;
    // No answer is a valid result, as for a user who is never answered. `answered` must run all
    // the same, since no send will call it.
    if (!answer) return answered();
    const type = answer.type ?? answerTypeOf(messageGroup, messageType);
    line.socket.send(writeAnswer(header, type, answer), `${messageGroup}/${type}`, answered);
  }

  private write(
    line: TradeLine,
    messageGroup: number,
    messageType: number,
    header: Partial<TradeAnswerHeader>,
    data: TradeRecord,
  ): void {
    const status = { responseStatus: 1, errorCode: 0 };
    const told = inLanguage(line.language, data);
    // News of an order says as much as the answer to it: whoever loses one may lose the other too.
    const name = messageGroup === Number(TradeMetaGroups.Trading) ? `${messageGroup}/${messageType}` : undefined;
    // `header` is spread last, so a caller can replace the default success status.
    line.socket.send(writeTradeAnswer({ messageGroup, messageType, ...status, ...header }, told), name);
  }

  private closed(line: TradeLine, code: number): void {
    const session = line.session;
    // A socket whose session has moved to another line has none left, so its closing can't end the
    // session that goes on elsewhere.
    if (!session) return;
    // Released first, so that `sayGoodbye`, which runs when the session ends, finds no line and
    // writes nothing to the closed socket.
    this.lines.release(session);
    if (code === 1000) this.environment.access.sessions.end(session, 'Logged out');
    else this.environment.access.sessions.awaitLine(session);
  }

  /**
   * The line object outlives its release, so the farewell can still be written in its language.
   * The socket stays open and loses only its user, ready for another login.
   */
  private sayGoodbye(session: Session, reason: string): void {
    const line = this.lines.release(session);
    if (line) this.write(line, TradeMetaGroups.Authentication, 104, {}, { responseMessage: reason });
    line?.socket.identify(undefined);
  }
}

const unknownType: TradeAnswer = {
  errorCode: TradeErrorCodes.MessageTypeNotSupported,
  rejectReason: 'This request is not supported',
};

/** The answer as it travels, in the language of the request. */
export function writeAnswer(call: TradeCall, messageType: number, answer: TradeAnswer): string {
  // The header is translated too, because it holds the reject reason that the user reads.
  const header = answerHeader(call, messageType, answer);
  return writeTradeAnswer(inLanguage(call.language, header), inLanguage(call.language, answer.data));
}

/**
 * An answer may leave out its status, which then follows from the code: `{}` gives code 0 and
 * status 1, `unknownType` gives status 0. A status that the handler sets, such as 14 with code 0,
 * is kept.
 */
function answerHeader(header: TradeCall, messageType: number, answer: TradeAnswer): TradeAnswerHeader {
  const errorCode = answer.errorCode ?? TradeErrorCodes.NoError;
  return {
    messageGroup: header.messageGroup,
    messageType,
    sessionId: answer.sessionId,
    clientRequestId: header.clientRequestId,
    responseStatus: answer.responseStatus ?? (errorCode === (TradeErrorCodes.NoError as number) ? 1 : 0),
    errorCode,
    rejectReason: answer.rejectReason,
  };
}
