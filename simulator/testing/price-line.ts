/*
 * Connects to the price service as a client would and keeps the latest quotes and books by symbol.
 * Each message is first taken into this state, and then every waiting condition is looked at
 * again. Tests log in, follow a symbol and wait with `until` for what they expect.
 */
import { DepthRow, readDepthFrame } from '@protocol/price/depth-frame';
import { readFieldFrame } from '@protocol/price/field-frame';
import { PriceAuthFields, priceConnectingType, writePriceLogin } from '@protocol/price/login';
import { WebSocket } from 'ws';

const DEPTH_BY_PRICE = 20;

/** A price client on a real socket; it knows what it has been told, nothing else. */
export class PriceLine {
  readonly quotes = new Map<string, Record<string, unknown>>();
  readonly books = new Map<string, readonly DepthRow[]>();
  private readonly waiting = new Set<() => void>();
  private isLoggedIn = false;

  private constructor(private readonly socket: WebSocket) {
    socket.on('message', data => {
      this.receive(JSON.parse((data as Buffer).toString('utf8')) as Record<string, unknown>);
      // Runs after `receive`, so conditions see the new state. It goes through a copy, because a
      // condition that is met removes itself.
      for (const look of [...this.waiting]) look();
    });
  }

  /** Logs in with the price token that a trade login gave. */
  static async loggedIn(port: number, priceToken: unknown): Promise<PriceLine> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/price`);
    // The line listens before the socket opens, so it misses no message.
    const line = new PriceLine(socket);
    await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject));
    const { SSO, SSOToken, ConnectingType } = PriceAuthFields;
    socket.send(
      writePriceLogin({ [SSO]: '1', [SSOToken]: String(priceToken), [ConnectingType]: priceConnectingType.Price }),
    );
    // Goes on only after a login with status 1. A refused login leaves this waiting, since `until`
    // has no time limit.
    await line.until(() => line.isLoggedIn);
    return line;
  }

  /** Subscribes quote and depth and waits for both. */
  async follow(key: string): Promise<void> {
    this.socket.send(JSON.stringify({ MT: 10, RT: 1, SYM: key }));
    this.socket.send(JSON.stringify({ MT: DEPTH_BY_PRICE, RT: 1, SYM: key }));
    // Resolves at once for a symbol whose quote and book are already known.
    await this.until(() => this.quotes.has(key) && this.books.has(key));
  }

  /** Sends a text as it is and gives what comes next. */
  answerTo(text: string): Promise<unknown> {
    // Listens before it sends. It takes the very next message, whatever that is, so the line
    // should be quiet.
    const answer = new Promise(resolve => {
      this.socket.once('message', data => resolve(JSON.parse((data as Buffer).toString('utf8'))));
    });
    this.socket.send(text);
    return answer;
  }

  until(isMet: () => boolean): Promise<void> {
    return new Promise(resolve => {
      const look = (): void => {
        if (!isMet()) return;
        this.waiting.delete(look);
        resolve();
      };
      this.waiting.add(look);
      // Looks once right away, because a condition that is already met might see no further
      // message.
      look();
    });
  }

  /** Best offer or bid of a book that the line follows. */
  best(key: string, side: 'bid' | 'ask'): DepthRow | undefined {
    // Side 0 is the bid and 1 the ask, and row 0 is the best of its side. Undefined when the book
    // is unknown or the side is empty.
    return this.books.get(key)?.find(row => row.depthType === (side === 'bid' ? 0 : 1) && row.depthID === 0);
  }

  close(): void {
    this.socket.close();
  }

  private receive({ MT, HED, DAT, STS }: Readonly<Record<string, unknown>>): void {
    if (MT === 1) this.isLoggedIn = STS === 1;
    // Passes over messages that do not carry both head and data as text.
    if (typeof HED !== 'string' || typeof DAT !== 'string') return;
    if (MT === DEPTH_BY_PRICE) {
      const { exchangeCode, symbolCode, rows } = readDepthFrame(HED, DAT);
      // A depth frame replaces the whole book of its symbol.
      this.books.set(`${exchangeCode}~${symbolCode}`, rows);
      return;
    }
    const values = readFieldFrame(HED, DAT);
    const key = `${String(values['exchangeCode'])}~${String(values['symbolCode'])}`;
    // A quote frame is laid over the earlier values, so fields that it does not carry keep what
    // was told before.
    this.quotes.set(key, { ...this.quotes.get(key), ...values });
  }
}
