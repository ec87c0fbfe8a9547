/*
 * Wraps a WebSocket so that a test can send trade requests and await the answers. Each message
 * that arrives goes into received, and next takes out the first one that fits, or waits until one
 * comes. Requests are matched to answers by clientRequestId, so several may be under way at once,
 * and messages nobody asked for stay in received until next wants them. After a login, send adds
 * the session and user to each header by itself.
 */
import { randomUUID } from 'node:crypto';
import { WebSocket } from 'ws';
import { readTradeAnswer, TradeAnswerHeader, TradeRequestHeader, writeTradeRequest } from '@protocol/trade/envelope';
import type { TradeRecord } from '../accounts/accounts';
import { clientHash } from '../sessions/credentials';

export interface TestAnswer {
  readonly header: TradeAnswerHeader;
  readonly data: TradeRecord;
}

type Wanted = (answer: TestAnswer) => boolean;

const SALT = 'ABCDEFGH';
/**
 * Spread into the data of requests that need the trading password. The hash is made once, when the
 * module loads.
 */
export const tradingPasswordFields = { tradingPassword: clientHash('Trade1234', SALT), isPasswordHashed: 1 };

/** A trade client on a real socket: sends requests and waits for what comes back. */
export class TestLine {
  readonly received: TestAnswer[] = [];
  /** The code with which the socket ends. */
  readonly closed: Promise<number>;
  sessionId: string | undefined;
  userId: string | undefined;

  /**
   * Searches of the calls to next that still wait; receive runs them after each new message.
   */
  private readonly waiting = new Set<() => void>();

  /**
   * The listeners are attached before the socket opens, so neither an early message nor an early
   * end is missed.
   */
  private constructor(readonly socket: WebSocket) {
    this.closed = new Promise(resolve => socket.on('close', resolve));
    socket.on('message', data => this.receive((data as Buffer).toString('utf8')));
  }

  static async open(port: number, path = '/trade'): Promise<TestLine> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}${path}`);
    const line = new TestLine(socket);
    // A connection that can't be made rejects here instead of leaving the caller waiting.
    await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject));
    return line;
  }

  /** Opens a line and logs in on it. */
  static async loggedIn(port: number, loginName: string, path?: string): Promise<TestLine> {
    const line = await TestLine.open(port, path);
    const answer = await line.login(loginName);
    // Only this way in insists on success; login hands a refusal back, so that a test can look at
    // it.
    if (answer.header.responseStatus !== 1) throw new Error(`${loginName} can't log in: ${answer.header.rejectReason}`);
    return line;
  }

  /**
   * The device fields come first, so they can't replace the password fields.
   */
  async login(loginName: string, password = 'Demo1234', device: TradeRecord = {}): Promise<TestAnswer> {
    const data = { ...device, loginPassword: clientHash(password, SALT), isPasswordHashed: 1 };
    const answer = await this.request('5/1', data, { loginName });
    this.enter(answer);
    return answer;
  }

  /** Takes session and user out of the answer to a login. */
  enter({ header, data }: TestAnswer): void {
    this.sessionId = header.sessionId;
    this.userId = typeof data['userId'] === 'string' ? data['userId'] : undefined;
  }

  /** Sends a request ("3/52") and gives the answer that carries its id. */
  async request(type: string, data: TradeRecord = {}, header: Partial<TradeRequestHeader> = {}): Promise<TestAnswer> {
    const clientRequestId = this.send(type, data, header);
    // There is no time limit: if no answer with this id comes, the promise stays open.
    return this.next(answer => answer.header.clientRequestId === clientRequestId);
  }

  send(type: string, data: TradeRecord = {}, header: Partial<TradeRequestHeader> = {}): string {
    // "3/52" gives group 3 and type 52; a missing part counts as 0.
    const [messageGroup = 0, messageType = 0] = type.split('/').map(Number);
    const clientRequestId = header.clientRequestId ?? randomUUID();
    const { sessionId, userId } = this;
    // The given header comes last, so a test can send another session or user than the line's own.
    const fields = { messageGroup, messageType, sessionId, userId, clientRequestId, ...header };
    this.socket.send(writeTradeRequest(fields, data));
    return clientRequestId;
  }

  /** The first message, received already or still to come, that fits; each is given once. */
  next(wanted: Wanted = () => true): Promise<TestAnswer> {
    return new Promise(resolve => {
      const look = (): void => {
        const index = this.received.findIndex(wanted);
        // Taking the answer out of received is what keeps a second call from getting it again.
        const [answer] = index < 0 ? [] : this.received.splice(index, 1);
        if (!answer) return;
        this.waiting.delete(look);
        resolve(answer);
      };
      // Registered before the first look, because look removes itself when it succeeds; the other
      // way round, a finished search would stay in the set.
      this.waiting.add(look);
      look();
    });
  }

  close(code = 1000): Promise<number> {
    this.socket.close(code);
    return this.closed;
  }

  private receive(text: string): void {
    const answer = readTradeAnswer(text);
    // Thrown inside the socket's event, so it doesn't reject the promise of a request that waits.
    if (!answer.ok) throw new Error(answer.reason);
    this.received.push({ header: answer.header, data: answer.data });
    // Searches run in the order in which they began, so the earliest one that fits gets the
    // message. They run on a copy, since look deletes itself from the set meanwhile.
    for (const look of [...this.waiting]) look();
  }
}

/** Fits messages of that group and type: "5/104". */
export function ofType(name: string): Wanted {
  return ({ header }) => `${header.messageGroup}/${header.messageType}` === name;
}
