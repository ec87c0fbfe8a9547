/*
 * Plays one customer against a trade server: enter logs him in, each act sends one random request,
 * and listen notes the order statuses that come back. Those notes feed later choices, since
 * requests about existing orders pick their ids from told. About one act in fifty cuts the socket,
 * after which comeBack resumes the session on a new line and reads the order list again. Await
 * each act before the next, and await settle before relying on told.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { readTradeAnswer } from '@protocol/trade/envelope';
import type { TradeRecord } from '../accounts/accounts';
import type { SeededRandom } from '../clock/random';
import type { Market } from '../market/market';
import { TestLine, tradingPasswordFields } from './test-line';

/** Message type, securities account's place in the list, symbol, and what an order of it usually buys. */
type Product = readonly [type: string, account: number, key: string, quantity: number];

/**
 * The account number is an index into the securities accounts in the order the login listed them;
 * a customer with fewer accounts trades on his first one instead. The key joins exchange and
 * symbol with a tilde, and order splits it there again.
 */
const products: readonly Product[] = [
  ['1/1', 0, 'GLF~1010', 900],
  ['1/1', 0, 'GLF~1011', 500],
  ['1/1', 1, 'NSDQ~ACME', 20],
  ['1/1', 1, 'NSDQ~WRLD', 15],
  ['1/56', 2, 'CFSFUNDS~FASIAA', 1000],
  ['1/1017', 3, 'BOND~B1', 10_000],
];
const { Buy, Sell, ShortSell, BuyToCover } = OrderSides;
const { Market: AtMarket, Limit, Stop } = OrderTypes;
const tifs = [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL, TifTypes.IMMEDIATE_OR_CANCEL, TifTypes.FILL_OR_KILL];
/**
 * Values for quantities and amounts that no sensible client sends. Each still needs an answer from
 * the server, because request waits without a time limit.
 */
const nonsense = [0, -5, 1e15, 'many', null, {}, [1]];

/** The brokerage takes 100 requests a second from a line, and a fast machine would send more. */
const REQUESTS_PER_SECOND = 80;

/** Trades at random over a socket, some of it nonsense, and loses his line now and then. */
export class RandomCustomer {
  /** Order id to status, as he was told. */
  readonly told = new Map<string, unknown>();
  /**
   * Moments of the sends made by act, in milliseconds of performance.now, oldest first. The list
   * outlives a lost line, so the pace also holds across a reconnect.
   */
  private readonly sentAt: number[] = [];

  private constructor(
    private readonly port: number,
    private readonly market: Market,
    private readonly random: SeededRandom,
    private readonly accounts: readonly string[],
    private readonly cashAccounts: readonly string[],
    private line: TestLine,
  ) {
    this.listen();
  }

  /**
   * The constructor can't wait, so the line is opened and logged in here first. A login answer
   * without a portfolioList makes this throw.
   */
  static async enter(port: number, market: Market, random: SeededRandom, name: string): Promise<RandomCustomer> {
    const line = await TestLine.open(port);
    const portfolios = (await line.login(name)).data['portfolioList'] as readonly TradeRecord[];
    const numbers = (field: string): readonly string[] => portfolios.map(portfolio => String(portfolio[field]));
    const cashAccounts = numbers('cashAccountNumber');
    return new RandomCustomer(port, market, random, numbers('securityAccountNumber'), cashAccounts, line);
  }

  async act(): Promise<void> {
    // Looks at the 80th send from the end: the next may go one second after it, so no second holds
    // more than 80. With fewer than 80 sends the result is -Infinity and nothing waits. If that
    // send was at 5000 and it is now 5400, the pause is 600 ms.
    const freeAt = (this.sentAt.at(-REQUESTS_PER_SECOND) ?? -Infinity) + 1000;
    if (freeAt > performance.now()) await pause(freeAt - performance.now());
    this.sentAt.push(performance.now());
    const [type, data] = this.request();
    if (this.random.chance(0.98)) {
      await this.line.request(type, { ...data, ...tradingPasswordFields });
      return;
    }
    // The answer isn't awaited, and the socket is cut right after the send, so the server may or
    // may not have got the request. Waiting for an answer here would hang; comeBack finds out what
    // became of it.
    this.line.send(type, { ...data, ...tradingPasswordFields });
    this.line.socket.terminate();
    await this.comeBack();
  }

  /** Everything that was on its way has arrived when this is answered. */
  async settle(): Promise<void> {
    await this.line.request('6/1');
  }

  async leave(): Promise<void> {
    await this.line.close();
  }

  /** What happened meanwhile stands in the order list. */
  private async comeBack(): Promise<void> {
    // The new line knows no session, and send puts these two into each header, so they are carried
    // over before the first request.
    const { sessionId, userId } = this.line;
    this.line = await TestLine.open(this.port);
    Object.assign(this.line, { sessionId, userId });
    await this.line.request('5/16');
    // Old statuses may be out of date, so they are dropped. This and listen must come before the
    // order list is asked for: clearing later would erase its answer, and listening later would
    // miss it.
    this.told.clear();
    this.listen();
    await this.line.request('2/17', { securityAccountList: this.accounts });
  }

  private listen(): void {
    // TestLine put its own listener on the socket earlier, but a promise it resolves continues
    // only after this listener has run too. So told is up to date when an awaited request returns.
    this.line.socket.on('message', text => {
      const answer = readTradeAnswer((text as Buffer).toString('utf8'));
      const { orderDetail, orderList = [] } = answer.ok ? answer.data : {};
      // The single order comes after the list, so its status wins if both name the same id. A
      // failed answer yields neither and changes nothing.
      for (const order of [...(orderList as readonly TradeRecord[]), ...(orderDetail ? [orderDetail] : [])]) {
        const { clientOrderId, orderStatus } = order as TradeRecord;
        this.told.set(String(clientOrderId), orderStatus);
      }
    });
  }

  private request(): [type: string, data: TradeRecord] {
    const { random } = this;
    // A Map keeps an id where it was first put, even when its status changes, so these are the 30
    // ids heard of last, not the 30 updated last.
    const known = [...this.told.keys()].slice(-30);
    const choice = random.next();
    // One draw is split into ranges: below 0.1, below 0.25, below 0.35 and the rest. While no
    // order is known the first two are passed over, so a draw of 0.2 becomes a cash request.
    if (choice < 0.1 && known.length > 0) return ['1/4', { orgClientOrderId: random.pick(known) }];
    if (choice < 0.25 && known.length > 0) {
      const changes = { orderQuantity: random.integer(1, 900), dayOrder: random.integer(0, 1) };
      return ['1/2', { orgClientOrderId: random.pick(known), ...changes }];
    }
    if (choice < 0.35) return this.cashRequest();
    return this.order(random.pick(products));
  }

  private cashRequest(): [type: string, data: TradeRecord] {
    const { random } = this;
    // Seven of the eleven values are nonsense. The two cash accounts are drawn separately and may
    // be the same one.
    const amount = random.pick([1, 0.001, 250, 12_000, ...nonsense]);
    const [fromCashAccount, toCashAccount] = [random.pick(this.cashAccounts), random.pick(this.cashAccounts)];
    const type = random.pick(['4/1', '4/2', '4/4']);
    return [type, { portfolioID: random.pick(this.accounts), amount, fromCashAccount, toCashAccount }];
  }

  private order([type, account, key, usual]: Product): [type: string, data: TradeRecord] {
    const { random } = this;
    const [exchangeCode, symbolCode] = key.split('~');
    const last = this.market.quote(key)?.lastTradePrice ?? 0;
    // Gives a share of the last price rounded to a whole tick: with a last price of 20, a tick of
    // 0.05 and a share of 0.9973, 19.946 becomes 19.95. The fallback keeps a tick of zero out of
    // the division, and toFixed cuts binary residue such as that of 3 * 0.1. Without a quote the
    // price is 0.
    const near = (share: number): number => {
      const tick = this.market.tickSize(key, last) || 0.001;
      return Number((Math.round((last * share) / tick) * tick).toFixed(6));
    };
    const quantity = random.chance(0.05) ? random.pick(nonsense) : usual * random.integer(1, 3);
    // A bracket is always a buy, because its stop loss lies below the last price and its take
    // profit above: 99 and 102 for a price of 100.
    const hasBracket = type === '1/1' && random.chance(0.2);
    const bracket = { conditionType: OrderConditionType.BRACKET, bracketStopLoss: near(0.99) };
    // Buy and Sell stand twice in the list and so come up twice as often as the other two sides.
    // Types other than 1/1 are always day orders with a limit, and repeat the quantity as the
    // amount to invest.
    return [
      type,
      {
        portfolioID: this.accounts[account] ?? this.accounts[0],
        exchangeCode,
        symbolCode,
        side: hasBracket ? Buy : random.pick([Buy, Buy, Sell, Sell, ShortSell, BuyToCover]),
        orderType: type === '1/1' ? random.pick([AtMarket, Limit, Limit, Stop]) : Limit,
        tifType: type === '1/1' ? random.pick(tifs) : TifTypes.DAY_ORDER,
        orderQuantity: quantity,
        investmentAmount: type === '1/1' ? undefined : quantity,
        orderPrice: near(random.between(0.99, 1.01)),
        stopPrice: hasBracket ? undefined : near(random.between(0.995, 1.005)),
        dayOrder: random.integer(0, 1),
        ...(hasBracket ? { ...bracket, bracketTakeProfit: near(1.02) } : {}),
      },
    ];
  }
}
