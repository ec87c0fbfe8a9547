/*
 * Sets up accounts and orders over a fake market and a virtual clock, so that tests can trade
 * without a server or real time. Customers, opening deposits and instruments are fixed data. The
 * fixture connects the parts, records each status that the orders report, and offers short ways to
 * send an order and to read what became of it. Time passes only when a test calls `wait` or
 * advances the clock itself.
 */
import { Entitlements } from '@protocol/codes/accounts';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { TradeRecord } from '../accounts/accounts';
import { createAccounts, type TradingAccounts } from '../accounts/create-accounts';
import type { CustomerProfile, CustomerSeed } from '../accounts/customer-seed';
import type { SecurityAccount } from '../accounts/state';
import { VirtualClock } from '../clock/virtual-clock';
import { createOrders } from '../orders/create-orders';
import type { OrderAnswer, Orders } from '../orders/orders';
import { FakeMarket } from './fake-market';

export const SHARE = 'GLF~1010';
export const US_SHARE = 'NSDQ~ACME';
export const NIGHT_SHARE = 'USON~ACME';
/**
 * Each double backslash is one in the key. F and R are the letters for June of a call and a put,
 * matching the date, the strike price of 100 and the option types that the market below is given.
 */
export const CALL = 'OPRA~ACME\\25F20\\100';
export const PUT = 'OPRA~ACME\\25R20\\100';

/**
 * Months count from 0, so 5 is June. The day is the one on which `FakeMarket` starts; the two must
 * agree.
 */
const START = Date.UTC(2025, 5, 4, 8);
const { BRACKET_ORDERS, CONDITIONAL_ORDERS, DAY_ORDERS, STORE } = Entitlements;
const feedLevels = { GLF: 2, NSDQ: 2, OPRA: 1, BOND: 1, CFSFUNDS: 1, STCFD: 2 };

function profile(userId: string, granted: readonly string[]): CustomerProfile {
  return {
    userId,
    loginName: userId,
    institutionId: '1',
    entitlements: granted,
    feedLevels,
    level2AuthType: 2,
    record: {},
  };
}

function security(number: string, userId: string, cashAccount: string, exchanges: readonly string[]): SecurityAccount {
  const shared = { name: number, category: 1, dayMargin: false, overnightMargin: false, treasury: true };
  return { ...shared, number, userId, cashAccount, exchanges };
}

/**
 * Customer "1" has every entitlement named above and "2" has none, for tests of refusals. S1
 * settles in KWD through C1 and S2 in USD through C2; S2 alone has day margin.
 */
const customers: CustomerSeed = {
  customers: [profile('1', [BRACKET_ORDERS, CONDITIONAL_ORDERS, DAY_ORDERS, STORE]), profile('2', [])],
  cash: [
    { number: 'C1', userId: '1', currency: 'KWD' },
    { number: 'C2', userId: '1', currency: 'USD' },
    { number: 'C9', userId: '2', currency: 'KWD' },
  ],
  securities: [
    security('S1', '1', 'C1', ['GLF', 'NSDQ']),
    { ...security('S2', '1', 'C2', ['NSDQ', 'OPRA', 'BOND', 'CFSFUNDS', 'STCFD']), dayMargin: true },
    security('S9', '2', 'C9', ['GLF']),
  ],
  // Amounts are in the smallest unit of the currency: 1,000,000 are 1,000 KWD at 1000 to the
  // dinar, and 2,000,000 are 20,000 USD in cents.
  history: books => {
    for (const [account, amount] of [
      ['C1', 1_000_000],
      ['C2', 2_000_000],
      ['C9', 1_000_000],
    ] as const) {
      books.post(account, 'opening', 'First deposit', amount);
    }
  },
};

/**
 * The gulf share is priced in KWF and settled in KWD with a factor of 1000, so 1000 shares at 250
 * come to 250 KWD. The multipliers do the same for the others: an option at 2 is worth 200 a
 * contract, and a bond at 98 is 980 for 1000 of face value.
 */
function createFakeMarket(): FakeMarket {
  const option = { assetClass: 3, multiplier: 100 };
  const terms = { strikePrice: 100, underlyingExchange: 'NSDQ', underlingStock: 'ACME', optionDate: '20250620' };
  const coupons = { couponRate: 5, couponFrequency: 2, maturityDate: '20290715' };
  const bond = { assetClass: 6, multiplier: 0.01, equityMinQty: 1000, isin: 'XS0000000011' };
  return new FakeMarket()
    .add({ key: SHARE, currency: 'KWF', settlementCurrency: 'KWD', priceFactor: 1000 }, 250)
    .add({ key: US_SHARE }, 100)
    .add({ key: NIGHT_SHARE }, 100)
    .add({ key: CALL, ...option, extra: { ...terms, optionType: 1 } }, 2)
    .add({ key: PUT, ...option, extra: { ...terms, optionType: 2 } }, 3)
    .add({ key: 'BOND~B1', ...bond, extra: { faceValue: 1000, minIncrement: 1000, ...coupons } }, 98)
    .add({ key: 'CFSFUNDS~F1', assetClass: 5 }, 12.5)
    .add({ key: 'STCFD~XAU', assetClass: 22, multiplier: 10 }, 2000);
}

/** A customer "1" with 1,000 KWD and 20,000 USD, a stranger "2", and a market that stands still. */
export class BrokerageFixture {
  /**
   * Fields are set from top to bottom, and this order is needed: the accounts take the clock and
   * the market, and the orders take all three.
   */
  readonly clock = new VirtualClock(START);
  readonly prices = createFakeMarket();
  readonly accounts: TradingAccounts = createAccounts(this.clock, this.prices.market, customers);
  readonly orders: Orders = createOrders(this.clock, this.prices.market, this.accounts);
  /** Statuses that were told, by order id. */
  readonly told: Record<string, string[]> = {};
  private requests = 0;

  constructor() {
    // The fake market would report time 0 otherwise. From here on its fills carry the time of the
    // virtual clock.
    this.prices.now = () => this.clock.now();
    // Listens before any test can send an order, so the first status is recorded too.
    this.orders.on('change', ({ order }) => {
      (this.told[String(order['clientOrderId'])] ??= []).push(String(order['orderStatus']));
    });
  }

  /**
   * The default id counts up as r1, r2 and so on, and the counter moves only when no id is given.
   * Pass an id to send the same request again.
   */
  send(type: TradingRequestTypes, data: TradeRecord, userId = '1', requestId = `r${++this.requests}`): OrderAnswer {
    return this.orders.handle({ userId, type, requestId, data });
  }

  /** Sends a limit order for 1000 of the gulf share at 250, changed by `data`, and gives its id. */
  buy(data: TradeRecord = {}, type = TradingRequestTypes.NormalOrder): string {
    return String(this.send(type, orderData(data)).order['clientOrderId']);
  }

  /**
   * Searches as customer "1". An order that is not found gives an empty record, so a test can read
   * its fields without a check.
   */
  order(id: string): TradeRecord {
    return this.orders.find('1', id) ?? {};
  }

  statuses(id: string): string {
    // The whole course of an order as one text in the order of telling, which a test can compare
    // at once. It is empty when nothing was told.
    return (this.told[id] ?? []).join(' ');
  }

  cash(account: 'S1' | 'S2' = 'S1'): TradeRecord {
    return this.accounts.summaries([account])[0] ?? {};
  }

  holding(key: string, account = 'S1'): TradeRecord | undefined {
    const [exchange, symbol] = key.split('~');
    // A symbol can have a second record marked as covered call master; that one is left out, so
    // the plain holding is found.
    return this.accounts
      .holdings([account])
      .find(record => record['exchange'] === exchange && record['symbol'] === symbol && !record['isCoveredCallMaster']);
  }

  wait(ms = 1000): void {
    this.clock.advance(ms);
  }
}

/**
 * `data` comes last and replaces any default. The default order comes to 250 KWD, a quarter of the
 * opening cash, which leaves room for several.
 */
export function orderData(data: TradeRecord = {}): TradeRecord {
  return {
    securityAccountNumber: 'S1',
    exchangeCode: 'GLF',
    symbolCode: '1010',
    side: OrderSides.Buy,
    orderType: OrderTypes.Limit,
    tifType: TifTypes.DAY_ORDER,
    orderQuantity: 1000,
    orderPrice: 250,
    ...data,
  };
}
