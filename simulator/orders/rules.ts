import {
  ALL_TRADING_SESSIONS,
  OrderSides,
  OrderStatus,
  OrderTypes,
  TifTypes,
  TradingSession,
} from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { SIMPLE_BROKER } from '../accounts/customer-records';
import { kindOf } from '../accounts/instrument-kind';
import { MarketStatus } from '@protocol/codes/market-data';
import type { Instrument } from '../market/instrument';
import { exchangeByCode, exchanges } from '../market/exchanges';
import { TREASURY } from './off-market-symbols';

/** Funds that are not sold to people of the country in which the brokerage is. */
const closedFunds: readonly string[] = ['CFSFUNDS~FUSAXB'];

/** Why a customer may not buy a fund, whatever he pays for it. */
export function reasonAgainstNationality({ key }: Pick<Instrument, 'key'>): string | undefined {
  return closedFunds.includes(key) ? 'This fund is not sold to residents of your country' : undefined;
}

/** What an exchange allows; published to the client and used for the checks. */
export interface ExchangeRules {
  readonly exchangeCode: string;
  readonly sides: readonly OrderSides[];
  readonly orderTypes: readonly OrderTypes[];
  readonly tifs: readonly TifTypes[];
  readonly sessions: readonly string[];
  /** Its symbols trade in the US overnight session too. */
  readonly hasOvernightSession: boolean;
  readonly allowsFractions: boolean;
  readonly flagTips: Readonly<Record<string, string>>;
}

type Choices = Pick<ExchangeRules, 'sides' | 'orderTypes' | 'tifs'>;

const { Buy, Sell, ShortSell, BuyToCover } = OrderSides;
const { Market, Limit, Stop, StopLimit, TrailingStop, MarketOnClose, MarketOnOpen } = OrderTypes;
const {
  DAY_ORDER,
  GOOD_TILL_CANCEL,
  IMMEDIATE_OR_CANCEL,
  FILL_OR_KILL,
  GOOD_TILL_DATE,
  AT_THE_OPENING,
  AT_THE_CLOSING,
} = TifTypes;

const gulf: Choices = {
  sides: [Buy, Sell],
  orderTypes: [Market, Limit, Stop, StopLimit],
  tifs: [DAY_ORDER, GOOD_TILL_CANCEL, IMMEDIATE_OR_CANCEL, FILL_OR_KILL, GOOD_TILL_DATE],
};
const us: Choices = {
  sides: [Buy, Sell, ShortSell, BuyToCover],
  orderTypes: [Market, Limit, Stop, StopLimit, TrailingStop, MarketOnClose, MarketOnOpen],
  tifs: [...gulf.tifs, AT_THE_OPENING, AT_THE_CLOSING],
};
const options: Choices = {
  sides: [Buy, Sell, ShortSell, BuyToCover],
  orderTypes: [Market, Limit, Stop, StopLimit],
  tifs: [DAY_ORDER, GOOD_TILL_CANCEL, GOOD_TILL_DATE],
};
const investments: Choices = {
  sides: [Buy, Sell],
  orderTypes: [Market, Limit],
  tifs: [DAY_ORDER, GOOD_TILL_CANCEL, GOOD_TILL_DATE],
};
const onDeposit: Choices = { sides: [Buy, Sell], orderTypes: [Market, Limit, Stop, StopLimit], tifs: gulf.tifs };

const CHOICES: Readonly<Record<string, Choices>> = {
  GLF: gulf,
  SND: gulf,
  NSDQ: us,
  NYSE: us,
  AMEX: us,
  USON: { ...gulf, orderTypes: [Limit] },
  OPRA: options,
  CFSFUNDS: investments,
  BOND: investments,
  BINANCE: gulf,
  STCFD: onDeposit,
  STFX: onDeposit,
  ZURAVER: gulf,
};

const OVERNIGHT_EXCHANGES = ['NSDQ', 'NYSE'];
const FRACTIONAL_EXCHANGES = ['NSDQ'];
const FLAG_TIPS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  GLF: { '1': 'Watch list', '2': 'Accumulated losses', '3': 'Under review' },
};

function sessionsOf(exchangeCode: string): readonly string[] {
  const states = exchangeByCode.get(exchangeCode)?.calendar.tradingStates ?? [];
  if (states.includes(MarketStatus.OverNight)) return [TradingSession.MARKET_HOURS, TradingSession.OVN_MARKET];
  const { MARKET_HOURS, PRE_MARKET, POST_MARKET, OVN_MARKET } = TradingSession;
  const extended = states.includes(MarketStatus.PreOpen) ? [PRE_MARKET, POST_MARKET, ALL_TRADING_SESSIONS] : [];
  return [MARKET_HOURS, ...extended, ...(OVERNIGHT_EXCHANGES.includes(exchangeCode) ? [OVN_MARKET] : [])];
}

export const exchangeRules: readonly ExchangeRules[] = exchanges.flatMap(({ exchangeCode }) => {
  const choices = CHOICES[exchangeCode];
  return choices
    ? [
        {
          exchangeCode,
          ...choices,
          sessions: sessionsOf(exchangeCode),
          hasOvernightSession: OVERNIGHT_EXCHANGES.includes(exchangeCode),
          allowsFractions: FRACTIONAL_EXCHANGES.includes(exchangeCode),
          flagTips: FLAG_TIPS[exchangeCode] ?? {},
        },
      ]
    : [];
});

export const rulesByExchange: ReadonlyMap<string, ExchangeRules> = new Map(
  exchangeRules.map(rules => [rules.exchangeCode, rules]),
);

/** What the broker of an account takes of what the exchange allows. */
export function orderTypesOf({ exchangeCode, orderTypes }: ExchangeRules, brokerId: string): readonly OrderTypes[] {
  const simple = [Market, Limit];
  return exchangeCode === 'NSDQ' && brokerId === SIMPLE_BROKER ? simple : orderTypes;
}

/** A row of the rule list; `exchange` is a code, several joined by commas, or "*". */
export interface TradingRule {
  readonly exchange: string;
  readonly ruleId: TradingRuleTypes;
  readonly condition: string;
}

const { PENDING_NEW, QUEUED, PARTIALLY_FILLED, PENDING_TRIGGER, PROCESSING } = OrderStatus;

export const amendableStatuses: readonly OrderStatus[] = [QUEUED, PARTIALLY_FILLED, PENDING_NEW, PENDING_TRIGGER];
export const cancellableStatuses: readonly OrderStatus[] = [...amendableStatuses, PROCESSING];
export const amendableTypes: readonly OrderTypes[] = [Limit, Stop, StopLimit, TrailingStop];

/** All-or-none orders must be worth at least this much, in the major currency. */
export const SMALLEST_ALL_OR_NONE_VALUE = 1000;

const tradable = exchangeRules.map(rules => rules.exchangeCode).join(',');
/** Treasury bills stand on no market, but their orders can be taken back. */
const cancellable = `${tradable},${TREASURY}`;

export const tradingRules: readonly TradingRule[] = [
  { exchange: '*', ruleId: TradingRuleTypes.DefTif, condition: String(DAY_ORDER) },
  { exchange: tradable, ruleId: TradingRuleTypes.DefOrderType, condition: Limit },
  { exchange: tradable, ruleId: TradingRuleTypes.Amend, condition: amendableStatuses.join(',') },
  { exchange: tradable, ruleId: TradingRuleTypes.AmendOrderTypes, condition: amendableTypes.join(',') },
  { exchange: tradable, ruleId: TradingRuleTypes.AmendTif, condition: investments.tifs.join(',') },
  { exchange: 'SND', ruleId: TradingRuleTypes.AmendFields, condition: 'orderQuantity,orderPrice,tifType' },
  { exchange: 'SND', ruleId: TradingRuleTypes.AmendPriceDisableOrderTypes, condition: StopLimit },
  { exchange: cancellable, ruleId: TradingRuleTypes.Cancel, condition: cancellableStatuses.join(',') },
  {
    exchange: 'GLF',
    ruleId: TradingRuleTypes.DefTifEx,
    condition: `function(t){ if (t == '${Market}') { return '${DAY_ORDER}'; } return '${GOOD_TILL_DATE}'; }`,
  },
  {
    exchange: 'GLF,NSDQ,NYSE,AMEX',
    ruleId: TradingRuleTypes.AonEnabled,
    condition: `ORDER_VALUE_GREATER_THAN:${SMALLEST_ALL_OR_NONE_VALUE}`,
  },
  {
    exchange: 'GLF',
    ruleId: TradingRuleTypes.NewOrderDisclosedEnable,
    condition: 'function(price, quantity){ return (price * quantity) > 10000; }',
  },
];

/** Held back on top of the value of a purchase, in the major currency. */
export const fixedBlockLimits: readonly { readonly exchange: string; readonly fixedBlockLimit: number }[] = [
  { exchange: 'SND', fixedBlockLimit: 25 },
];

export function fixedBlockOf(exchangeCode: string): number {
  return fixedBlockLimits.find(limit => limit.exchange === exchangeCode)?.fixedBlockLimit ?? 0;
}

/** Bond orders up to the first face amount are filled by the house, from the second on by the dealing room. */
export const BOND_CUT_OFFS = { fiFractionalCutOff: 50_000, fiPortfolioCutOff: 200_000 };

/** Who fills a bond order of that face amount; an amendment can't change it. */
export function bondDeskOf(faceAmount: number): 'house' | 'broker' | 'dealers' {
  if (faceAmount <= BOND_CUT_OFFS.fiFractionalCutOff) return 'house';
  return faceAmount < BOND_CUT_OFFS.fiPortfolioCutOff ? 'broker' : 'dealers';
}

/** Large US shares and exchange traded funds may be bought on margin and sold short. */
export function isMarginable(instrument: Instrument): boolean {
  return ['NSDQ', 'NYSE'].includes(instrument.exchangeCode) && kindOf(instrument) === 'share';
}

/** Which market state a trading session stands for. */
export const sessionStatus: Readonly<Record<string, MarketStatus>> = {
  [TradingSession.MARKET_HOURS]: MarketStatus.Open,
  [TradingSession.PRE_MARKET]: MarketStatus.PreOpen,
  [TradingSession.POST_MARKET]: MarketStatus.PreClose,
  [TradingSession.OVN_MARKET]: MarketStatus.OverNight,
};
