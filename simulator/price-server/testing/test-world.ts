import { createBrokerage } from '../../brokerage';
import type { ClientSocket, Conversation, HttpAnswer } from '../../server/routes';
import type { LiveEnvironment } from '../../world';

/** A Thursday on which the Gulf and the US exchanges trade. */
export const TEST_START = Date.UTC(2026, 5, 4, 14);

export type Message = Readonly<Record<string, unknown>>;

/** One client end of a price socket without a network between. */
export class TestLine implements ClientSocket {
  waitingBytes = 0;
  readonly texts: string[] = [];
  closeCode: number | undefined;
  private readonly conversation: Conversation;

  constructor(
    environment: LiveEnvironment,
    private readonly path: '/price' | '/meta',
  ) {
    const endpoint = environment.routes.findEndpoint(path);
    if (!endpoint) throw new Error(`${path} is not served`);
    this.conversation = endpoint.open(this);
  }

  logIn(priceToken: string, more: Message = {}): Message {
    const connectingType = this.path === '/price' ? '1' : '2';
    return this.ask({ MT: 1, 9: '1', 134: priceToken, 132: connectingType, 150: '1', ...more });
  }

  /** Sends a request and gives the first answer to it. */
  ask(request: Message | string): Message {
    const [first] = this.askAll(request);
    return first ?? {};
  }

  askAll(request: Message | string): readonly Message[] {
    const before = this.texts.length;
    this.conversation.text(typeof request === 'string' ? request : JSON.stringify(request));
    return this.texts.slice(before).map(text => JSON.parse(text) as Message);
  }

  /** Everything that arrived since the last call. */
  takeTexts(): readonly string[] {
    return this.texts.splice(0);
  }

  hangUp(): void {
    this.conversation.closed(1000);
  }

  send(text: string): void {
    this.texts.push(text);
  }

  identify(): void {
    // The line is known to the test.
  }

  close(code?: number): void {
    this.closeCode = code;
  }
}

/** The live environment of a small brokerage whose time and market stand still until the test moves them. */
export class TestWorld {
  private readonly brokerage = createBrokerage({ seed: 1, start: TEST_START, speed: 0, alwaysOpen: true });
  readonly clock = this.brokerage.world.clock;
  readonly market = this.brokerage.world.market;
  readonly reference = this.brokerage.world.reference;
  readonly environment: LiveEnvironment;

  constructor() {
    const [live] = this.brokerage.world.environments;
    if (!live) throw new Error('There is no live environment');
    this.environment = live;
    this.market.setRate(0);
  }

  /** A new trade session of the user, with the keys that its login would have given. */
  logIn(userId: string) {
    const { sessions } = this.environment.access;
    const session = sessions.open(userId);
    return { session, bearer: sessions.issueSessionId(session), priceToken: sessions.issuePriceToken(session) };
  }

  connect(path: '/price' | '/meta', userId = '700123'): TestLine {
    const line = new TestLine(this.environment, path);
    line.logIn(this.logIn(userId).priceToken);
    line.takeTexts();
    return line;
  }

  async request(method: 'GET' | 'POST', address: string, bearer?: string, body: unknown = {}): Promise<HttpAnswer> {
    const { pathname, searchParams } = new URL(address, 'http://localhost');
    const route = this.environment.routes.findRoute(method, pathname);
    if (!route) return { status: 404 };
    return route.answer({
      method,
      path: pathname,
      query: searchParams,
      headers: {},
      body: typeof body === 'string' ? body : JSON.stringify(body),
      bearer,
    });
  }

  async close(): Promise<void> {
    await this.brokerage.close();
  }
}
