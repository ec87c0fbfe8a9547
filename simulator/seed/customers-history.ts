import { TradeRequestStatus } from '@protocol/codes/cash';
import { coveredCallId } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import type { Books } from '../accounts/books';
import { accruedInterest } from '../accounts/bond-interest';
import { feesOf } from '../accounts/fees';
import { kindOf } from '../accounts/instrument-kind';
import { amountOf, valueOf } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import { isoDate } from '../accounts/times';
import { couponTermsOf, paymentsBetween } from '../market/coupon-schedule';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { billName } from '../orders/off-market-symbols';

const DAY_MS = 86_400_000;
const OPENED_DAYS_AGO = 100;

interface PastEvent {
  readonly daysAgo: number;
  readonly book: (time: number) => void;
}

interface PastTrade {
  readonly account: string;
  readonly key: SymbolKey;
  readonly side?: OrderSides;
  readonly quantity: number;
  readonly daysAgo: number;
  /** When the position was closed again. */
  readonly closedDaysAgo?: number;
  readonly strategyId?: string;
}

const openings: readonly (readonly [cashAccount: string, currency: string, amount: number])[] = [
  ['C501', 'KWD', 42_000],
  ['C502', 'USD', 185_000],
  ['C511', 'KWD', 3_500],
  ['C521', 'KWD', 18_000],
  ['C522', 'USD', 60_000],
  ['C523', 'USD', 25_000],
  ['C524', 'SAR', 40_000],
  ['C531', 'KWD', 22_000],
  ['C532', 'USD', 90_000],
  ['C541', 'KWD', 1_000],
  ['C551', 'KWD', 30_000],
  ['C552', 'USD', 120_000],
];

/** A treasury bill that has some weeks to go. */
const heldBill = { account: 'S1302', key: 'UST~TB3M', amount: 5000, daysAgo: 25 } as const;

/** Accounts of the customers who trade a little of everything: gulf shares, US shares, funds, bonds. */
const fullCustomers = [
  ['S1001', 'S1002', 'S1003', 'S1004'],
  ['S1501', 'S1502', 'S1503', 'S1504'],
] as const;

type PastRequest = readonly [
  userId: string,
  kind: 'deposit' | 'withdrawal',
  account: string,
  currency: string,
  amount: number,
  daysAgo: number,
  rejectReason?: string,
];

/** Money that customers have paid in and asked for. */
const requests: readonly PastRequest[] = [
  ['700123', 'deposit', 'C501', 'KWD', 1500, 61],
  ['700123', 'withdrawal', 'C501', 'KWD', 400, 33],
  ['700123', 'deposit', 'C502', 'USD', 5000, 12],
  ['700123', 'withdrawal', 'C501', 'KWD', 900, 5, 'The bank does not know this account'],
  ['700123', 'deposit', 'C501', 'KWD', 12_000, 1],
  ['700125', 'deposit', 'C521', 'KWD', 2000, 40],
  ['700125', 'withdrawal', 'C521', 'KWD', 250, 8],
  ['700128', 'deposit', 'C551', 'KWD', 1000, 25],
];

/** Books the last three months of every customer, oldest first. */
export function bookHistory(books: Books, market: Market, now: number): void {
  const history = new History(books, market, now);
  const past = trades(market);
  const events = [
    ...history.openings(),
    history.bill(),
    ...history.requests(),
    ...history.dividends(new Set(past.map(({ key }) => key))),
    ...history.coupons(new Set(past.map(({ key }) => key))),
    ...past.flatMap(trade => history.trade(trade)),
  ];
  for (const { daysAgo, book } of events.toSorted((one, other) => other.daysAgo - one.daysAgo)) {
    book(now - daysAgo * DAY_MS);
  }
}

class History {
  private orders = 0;

  constructor(
    private readonly books: Books,
    private readonly market: Market,
    private readonly now: number,
  ) {}

  openings(): readonly PastEvent[] {
    return openings.map(([number, currency, amount]) => ({
      daysAgo: OPENED_DAYS_AGO,
      book: time => {
        this.books.post(number, 'opening', 'First deposit', amountOf(currency, [amount]), time);
      },
    }));
  }

  bill(): PastEvent {
    const { account, key, daysAgo } = heldBill;
    const amount = amountOf('USD', [heldBill.amount]);
    const book = (boughtAt: number): void => {
      this.books.lend({ id: this.nextOrderId(boughtAt), account, key, amount, boughtAt }, billName(key));
    };
    return { daysAgo, book };
  }

  requests(): readonly PastEvent[] {
    return requests.map(([userId, kind, account, currency, amount, daysAgo, rejectReason]) => ({
      daysAgo,
      book: time => {
        const [id, minor] = [this.books.nextId('R'), amountOf(currency, [amount])];
        const isDeposit = kind === 'deposit';
        const isDecided = daysAgo > 1;
        const decision = rejectReason ? TradeRequestStatus.REJECTED : TradeRequestStatus.APPROVED;
        const status = isDecided ? decision : TradeRequestStatus.PENDING;
        const accounts = isDeposit ? { toCashAccount: account } : { fromCashAccount: account };
        this.books.data().requests.push({
          id,
          userId,
          kind,
          currency,
          time,
          status,
          amount: minor,
          ...accounts,
          ...(rejectReason ? { rejectReason } : {}),
        });
        const text = isDeposit ? `Deposit ${id}` : `Withdrawal ${id}`;
        if (isDecided && !rejectReason) this.books.post(account, kind, text, isDeposit ? minor : -minor, time);
      },
    }));
  }

  /** What the companies have paid since the first trades. */
  dividends(keys: ReadonlySet<SymbolKey>): readonly PastEvent[] {
    return [...keys].flatMap(key =>
      this.market.corporateActions(key).flatMap(({ dividendAmount, effective, paid }): readonly PastEvent[] => {
        const daysAgo = (this.now - paid) / DAY_MS;
        if (dividendAmount === undefined || daysAgo < 0 || daysAgo > OPENED_DAYS_AGO) return [];
        const book = (time: number): void => {
          this.books.payDividend(key, dividendAmount, isoDate(effective), time);
        };
        return [{ daysAgo, book }];
      }),
    );
  }

  /** What bonds have paid since the first trades. */
  coupons(keys: ReadonlySet<SymbolKey>): readonly PastEvent[] {
    return [...keys].flatMap(key => {
      const instrument = this.market.instruments.get(key);
      const terms = instrument && couponTermsOf(instrument);
      if (!terms) return [];
      const payments = paymentsBetween(terms, this.now - OPENED_DAYS_AGO * DAY_MS, this.now);
      return payments.map(({ time: day, interest }) => ({
        daysAgo: (this.now - day) / DAY_MS,
        book: (time: number) => {
          this.books.payDividend(key, interest, isoDate(day), time);
        },
      }));
    });
  }

  trade(trade: PastTrade): readonly PastEvent[] {
    const instrument = this.market.instruments.get(trade.key);
    if (!instrument) return [];
    const side = trade.side ?? OrderSides.Buy;
    const closing = side === OrderSides.Buy ? OrderSides.Sell : OrderSides.BuyToCover;
    const opened = this.event(trade, instrument, side, trade.daysAgo);
    return trade.closedDaysAgo === undefined
      ? [opened]
      : [opened, this.event(trade, instrument, closing, trade.closedDaysAgo)];
  }

  private event(trade: PastTrade, instrument: Instrument, side: OrderSides, daysAgo: number): PastEvent {
    return {
      daysAgo,
      book: time => {
        const price = this.price(trade.key, time);
        const { account, key, quantity, strategyId } = trade;
        const lotId = this.lotOf(trade, instrument);
        this.books.book({
          orderId: this.nextOrderId(time),
          position: { account, key, ...(lotId ? { lotId } : {}), ...(strategyId ? { strategyId } : {}) },
          side,
          isBuying: isBuying(side),
          quantity,
          price,
          fees: feesOf(instrument, !isBuying(side), valueOf(instrument, quantity, price)),
          interest: accruedInterest(instrument, quantity, time),
          time,
        });
      },
    };
  }

  /** As orders get them. */
  private lotOf({ account }: PastTrade, instrument: Instrument): string | undefined {
    const kind = kindOf(instrument);
    if (kind === 'bond') return this.books.nextId('P');
    return kind === 'fund' || kind === 'strategy' ? `${account}-${instrument.symbolCode}` : undefined;
  }

  /** Ids of past orders never meet those given out from now on. */
  private nextOrderId(time: number): string {
    const year = String(new Date(time).getUTCFullYear()).slice(2);
    return `${year}9${String(++this.orders).padStart(6, '0')}`;
  }

  private price(key: SymbolKey, time: number): number {
    const bar = time < this.now ? this.market.dayBars(key).findLast(day => day.time <= time) : undefined;
    if (bar) return bar.close;
    const { lastTradePrice = 0, previousClosePrice = 0 } = this.market.quote(key) ?? {};
    return lastTradePrice > 0 ? lastTradePrice : previousClosePrice;
  }
}

function trades(market: Market): readonly PastTrade[] {
  const pick = (exchangeCode: string, index: number, kind?: string): SymbolKey =>
    market.symbolsOf(exchangeCode).filter(symbol => !kind || kindOf(symbol) === kind)[index]?.key ?? '';
  return [
    ...fullCustomers.flatMap(accounts => fullTrades(accounts, market, pick)),
    { account: 'S1101', key: 'GLF~1010', quantity: 2000, daysAgo: 70 },
    { account: 'S1201', key: 'GLF~1010', quantity: 8000, daysAgo: 80 },
    { account: 'S1202', key: 'NSDQ~ACME', quantity: 200, daysAgo: 40 },
    { account: 'S1202', key: nextToExpire(market, 'NSDQ~ACME'), quantity: 1, daysAgo: 0 },
    { account: 'S1203', key: pick('CFSFUNDS', 3, 'fund'), quantity: 100, daysAgo: 50 },
    { account: 'S1208', key: pick('CFSFUNDS', 5, 'fund'), quantity: 40, daysAgo: 30 },
    { account: 'S1204', key: 'BOND~B3', quantity: 10_000, daysAgo: 60 },
    { account: 'S1205', key: 'STCFD~XAU', quantity: 0.5, daysAgo: 6 },
    { account: 'S1206', key: 'STFX~EURUSD', quantity: 20_000, daysAgo: 4 },
    { account: 'S1301', key: 'GLF~1010', quantity: 5000, daysAgo: 66 },
    { account: 'S1302', key: 'NSDQ~WRLD', quantity: 150, daysAgo: 75 },
  ];
}

type Pick = (exchangeCode: string, index: number, kind?: string) => SymbolKey;

/** One holding of every asset class, a short position, a covered call and what was sold again. */
function fullTrades(
  [gulf, us, funds, bonds]: readonly [string, string, string, string],
  market: Market,
  pick: Pick,
): readonly PastTrade[] {
  const [call, put] = contractsOn(market, 'NSDQ~ACME');
  const coin = pick('BINANCE', 0);
  const roundTrips = Array.from({ length: 12 }, (_, index): PastTrade => {
    const isGulf = index % 2 === 0;
    const key = isGulf ? pick('GLF', index + 3, 'share') : pick('NSDQ', index * 5, 'share');
    const daysAgo = 92 - index * 7;
    const closedDaysAgo = daysAgo - 3 - (index % 4) * 3;
    return { account: isGulf ? gulf : us, key, quantity: isGulf ? 1000 : 20, daysAgo, closedDaysAgo };
  });
  return [
    ...roundTrips,
    { account: gulf, key: 'GLF~1010', quantity: 6000, daysAgo: 90 },
    { account: gulf, key: pick('GLF', 1, 'share'), quantity: 1500, daysAgo: 35 },
    { account: us, key: 'NSDQ~ACME', quantity: 250, daysAgo: 85 },
    { account: us, key: 'NSDQ~WRLD', quantity: 60, daysAgo: 55 },
    { account: us, key: pick('NYSE', 4, 'share'), side: OrderSides.ShortSell, quantity: 30, daysAgo: 9 },
    {
      account: us,
      key: call,
      side: OrderSides.ShortSell,
      quantity: 1,
      daysAgo: 0,
      strategyId: coveredCallId(codeOf(call)),
    },
    { account: us, key: put, quantity: 2, daysAgo: 0 },
    { account: us, key: coin, quantity: unitsFor(1500, coin, market), daysAgo: 28 },
    { account: us, key: 'ZURAVER~XAU', quantity: 2, daysAgo: 20 },
    { account: funds, key: pick('CFSFUNDS', 0, 'fund'), quantity: 120, daysAgo: 62 },
    { account: funds, key: pick('CFSFUNDS', 0, 'strategy'), quantity: 80, daysAgo: 48 },
    { account: bonds, key: 'BOND~B1', quantity: 20_000, daysAgo: 58 },
  ];
}

/** How much of a coin, whose price depends on the seed, is worth about that amount. */
function unitsFor(amount: number, key: SymbolKey, market: Market): number {
  return Number((amount / (market.quote(key)?.previousClosePrice ?? 1)).toPrecision(2));
}

/** The call of this week that is just out of the money: on some days its holder is reminded of the expiry. */
function nextToExpire(market: Market, underlying: SymbolKey): SymbolKey {
  const price = market.quote(underlying)?.lastTradePrice ?? 0;
  const calls = lastToExpireFirst(market, underlying).filter(({ extra }) => extra['optionType'] === 1);
  return calls.findLast(({ extra }) => Number(extra['strikePrice']) > price)?.key ?? '';
}

/** Of the usual contracts: in every second month others stand beside them. */
function lastToExpireFirst(market: Market, underlying: SymbolKey) {
  const symbolCode = codeOf(underlying);
  return market
    .symbolsOf('OPRA')
    .filter(({ extra }) => extra['underlingStock'] === symbolCode && extra['rootSymbol'] === symbolCode)
    .toSorted((one, other) => Number(other.extra['optionDate']) - Number(one.extra['optionDate']));
}

/** The monthly call above the price and put below it that expire last. */
function contractsOn(market: Market, underlying: SymbolKey): readonly [SymbolKey, SymbolKey] {
  const price = market.quote(underlying)?.lastTradePrice ?? 0;
  const contracts = lastToExpireFirst(market, underlying);
  const find = (type: number, isOutside: (strike: number) => boolean): SymbolKey =>
    contracts.find(({ extra }) => extra['optionType'] === type && isOutside(Number(extra['strikePrice'])))?.key ?? '';
  return [find(1, strike => strike > price), find(2, strike => strike < price)];
}

function codeOf(key: SymbolKey): string {
  return key.slice(key.indexOf('~') + 1);
}
