import { TestBed } from '@angular/core/testing';
import { Entitlements } from '@protocol/codes/accounts';
import {
  ConditionOperator,
  ConditionalOrderFields,
  OrderConditionType,
  TrailType,
} from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradingRequestTypes as Message } from '@protocol/trade/message-types';
import { UserState } from '@auth/user-state';
import { TradeRequestPopulater } from '@app/core/trade/request-populater/trade-request-populater';
import { TradeStreamingRequestHandler } from '@app/core/trade/trade-streaming-request-handler';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradingDesk } from '../submission/testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { OrderRules } from './order-rules.service';
import { submissionOf } from './submission-kinds';

const condition = {
  conditionType: OrderConditionType.ADVANCED,
  condOrderField: ConditionalOrderFields.Last,
  condOrderOpperator: ConditionOperator.LessOrEqual,
  condOrderValue: 245,
};
const bracket = { conditionType: OrderConditionType.BRACKET, condOrderField: ConditionalOrderFields.Last };

/** A ticket in which everything was filled in once, whatever its order is now. */
const typed = {
  exchangeCode: 'GLF',
  symbolCode: '1010',
  securityAccountNumber: 'S1',
  side: OrderSides.Buy,
  orderType: OrderTypes.Limit,
  tifType: TifTypes.DAY_ORDER,
  orderQuantity: 100,
  orderPrice: 250,
  stopPrice: 240,
  trailType: TrailType.ByCurrency,
  trailValue: 2,
  goodTillDateExpDate: new Date(2026, 11, 31),
  condOrderExpDate: new Date(2026, 11, 30),
  tradeSession: 'PRE',
  isOutsideRTH: true,
  isOutsideRTHEnabledExchange: true,
  isOvernightSession: true,
  takeProfitVal: 270,
  stopLossVal: 230,
  isAllOrNoneSelected: true,
  dayOrder: true,
  maximumFlow: 10,
};

const orderTypes: readonly (readonly [name: string, type: OrderTypes, tags: object])[] = [
  ['Market', OrderTypes.Market, {}],
  ['Limit', OrderTypes.Limit, { ORD_PRC: 250 }],
  ['Stop', OrderTypes.Stop, { STP_PRC: 240 }],
  ['StopLimit', OrderTypes.StopLimit, { ORD_PRC: 250, STP_PRC: 240 }],
  ['TrailingStop', OrderTypes.TrailingStop, { TRL_TYP: TrailType.ByCurrency, TRL_VAL: 2 }],
  ['MarketOnClose', OrderTypes.MarketOnClose, {}],
  ['MarketOnOpen', OrderTypes.MarketOnOpen, {}],
];
const kinds = [
  ['shares', {}, Message.NormalOrder],
  ['contracts for difference', { isCFDOrder: true }, Message.CFDOrder],
  ['currencies', { isForexOrder: true }, Message.ForexOrder],
  ['futures', { isFutureOrder: true }, Message.FuturesOrder],
  ['metals', { isSpotOrder: true }, Message.SpotOrder],
  ['crypto', { isCryptoOrder: true }, Message.CryptoOrder],
] as const;
const sides = [OrderSides.Buy, OrderSides.Sell, OrderSides.ShortSell, OrderSides.BuyToCover];

describe('What leaves with an order', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    desk = new TradingDesk();
    desk.list('1010');
    desk.quote('1010');
  });

  afterEach(() => {
    UserState.getInstance().isOvernightTradingEnabledForUser = false;
  });

  function grant(...entitlementArray: Entitlements[]): void {
    TestBed.inject(TradeUserDataStore).userEntity.entitlementArray = entitlementArray;
  }

  /** The tags that say more than which order it is. */
  function send(changes: object) {
    const order = TestBed.inject(OrderRules).asSent(new OrderTicketEntity({ ...typed, ...changes }));
    const model = TestBed.inject(TradeRequestPopulater).populateOrder({}, Object.assign(order, submissionOf(order)));
    const body = TradeStreamingRequestHandler.getInstance().generateTradeRequestBody(model ?? {});
    const common = [
      'SEC_ACC_NO',
      'PTF_ID',
      'ORD_QTY',
      'ORD_TYP',
      'SYM_CDE',
      'EXG_CDE',
      'SIDE',
      'ORD_CAT',
      'STP_PRC_TYP',
    ];
    const isUsual = (value: unknown) => value === undefined || value === null || value === 0 || value === 'REG';
    const said = Object.entries(body).filter(([tag, value]) => !common.includes(tag) && !isUsual(value));
    return { type: model?.messageType, tags: Object.fromEntries(said) };
  }

  describe.each(kinds)('for %s', (_, kind, type) => {
    it.each(orderTypes)('is what its type has: %s', (_name, orderType, tags) => {
      for (const side of sides) expect(send({ ...kind, ...condition, orderType, side })).toEqual({ type, tags });
    });
  });

  it('is the night by its session and by its flag, also for who has no right to the hours around the day', () => {
    UserState.getInstance().isOvernightTradingEnabledForUser = true;
    desk.quote('1010', { isOverNightTradeSession: true });
    const tags = { ORD_PRC: 250, TRD_SESN: 'OVERNIGHT', IS_OVN_SESN: 1 };
    expect(send({}).tags).toEqual(tags);
    const sessions = [{ session: 'REG' }, { session: 'OVERNIGHT' }];
    const exchangeConfigMap = new Map([['GLF', new Map([[TradingRuleTypes.TradingSessionDetails, sessions]])]]);
    Object.assign(TestBed.inject(TradeUserDataStore), { prePostSessionEnableStatus: 1, exchangeConfigMap });
    expect(send({ isOutsideRTH: false, isOvernightSession: false, tradeSession: 'OVERNIGHT' }).tags).toEqual(tags);
  });

  it('is its last day only when it is good till a date', () => {
    const tags = { ORD_PRC: 250, TIF_TYP: TifTypes.GOOD_TILL_DATE, EXP_TME: '20261231000000' };
    for (const kind of [{}, { isSpotOrder: true }]) {
      expect(send({ ...kind, tifType: TifTypes.GOOD_TILL_DATE }).tags).toEqual(tags);
    }
  });

  it('is a condition of shares that the customer may set', () => {
    grant(Entitlements.CONDITIONAL_ORDERS);
    const tags = { ORD_PRC: 250, CND_TYP: OrderConditionType.NORMAL2, EXP_TME: '20261230000000' };
    const watched = { CND_ORD_CAT: 1, CND_ORD_FLD: 1, CND_ORD_OPR_TYP: 2, CND_ORD_VAL: 245 };
    expect(send(condition)).toEqual({ type: Message.ConditionalOrder, tags: { ...tags, ...watched } });
    expect(send({ ...condition, isCFDOrder: true }).tags).toEqual({ ORD_PRC: 250 });
  });

  it('is a bracket of a purchase', () => {
    grant(Entitlements.BRACKET_ORDERS, Entitlements.CONDITIONAL_ORDERS);
    const prices = { STP_PRC: 230, MAX_PRC: 270, BRCKT_STP_LSS: 230, BRCKT_TKE_PFT: 270 };
    const order = { ...bracket, isBracketOrderSelected: true };
    const tags = { ORD_PRC: 250, CND_TYP: OrderConditionType.BRACKET, ...prices };
    expect(send(order)).toEqual({ type: Message.NormalOrder, tags });
    expect(send({ ...order, side: OrderSides.Sell }).tags).toEqual({ ORD_PRC: 250 });
  });
});
