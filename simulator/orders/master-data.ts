/*
 * Turns the trading rules of the exchanges into flat records, with lists joined by commas and
 * switches given as 1 or 0. One function covers every exchange in the rules; the other covers only
 * the pairs of exchange and broker found in a customer's accounts.
 */
import { ALL_TRADING_SESSIONS, TradingSession } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import type { TradeRecord } from '../accounts/accounts';
import { exchangeRules, orderTypesOf, rulesByExchange, type ExchangeRules } from './rules';

/**
 * A session without an entry here is still listed, but its description is undefined.
 */
const SESSION_NAMES: Readonly<Record<string, string>> = {
  [TradingSession.MARKET_HOURS]: 'Regular',
  [TradingSession.PRE_MARKET]: 'Pre-market',
  [TradingSession.POST_MARKET]: 'Post-market',
  [TradingSession.OVN_MARKET]: 'Overnight',
  [ALL_TRADING_SESSIONS]: 'All sessions',
};

/** The brokerage itself watches their good-till orders, and sends them anew each day. */
const WATCHED_HERE = ['SND', 'BOND'];

/** The records of `exchangeLevelConfigList`. */
export function exchangeConfiguration(): readonly TradeRecord[] {
  // Sessions are told twice, once with their descriptions and once as a joined text, both from the
  // same list.
  return exchangeRules.map(rules => ({
    exchange: rules.exchangeCode,
    configInfoList: [
      { fieldType: TradingRuleTypes.Tif, value: rules.tifs.join(',') },
      { fieldType: TradingRuleTypes.OrderSide, value: rules.sides.join(',') },
      { fieldType: TradingRuleTypes.OrderType, value: rules.orderTypes.join(',') },
    ],
    tradeSessionInfoList: rules.sessions.map(session => ({ session, description: SESSION_NAMES[session] })),
    allowedSessions: rules.sessions.join(','),
    flagToolTip: Object.entries(rules.flagTips).map(([flagId, responseText]) => ({ flagId, responseText })),
    enableOvernightSession: rules.hasOvernightSession ? 1 : 0,
    enableKVRManagedGTCGTD: WATCHED_HERE.includes(rules.exchangeCode) ? 1 : 0,
  }));
}

/** The records of `executingBrokerList`, for all accounts of a customer. */
export function executingBrokers(portfolios: readonly TradeRecord[]): readonly TradeRecord[] {
  const accounts = portfolios.flatMap(({ tradeAccountList }) => tradeAccountList as readonly TradeRecord[]);
  // Pairs are joined to text because a Set compares objects by identity. Two accounts at 'NYSE'
  // with broker 7 both give 'NYSE~7' and leave one record.
  const served = new Set(accounts.map(({ exchange, brokerId }) => `${String(exchange)}~${String(brokerId)}`));
  return [...served].flatMap(key => {
    const [exchangeCode = '', brokerId = ''] = key.split('~');
    const rules = rulesByExchange.get(exchangeCode);
    // The empty list makes `flatMap` drop a pair whose exchange has no rules.
    return rules ? [brokerRecord(rules, brokerId)] : [];
  });
}

/**
 * Only the order types depend on the broker; the rest follows from the exchange.
 */
function brokerRecord(rules: ExchangeRules, brokerId: string): TradeRecord {
  return {
    exchange: rules.exchangeCode,
    brokerId,
    tifType: rules.tifs.join(','),
    side: rules.sides.join(','),
    orderType: orderTypesOf(rules, brokerId).join(','),
    isOptionExerciseEnabled: ['NSDQ', 'NYSE', 'AMEX', 'OPRA'].includes(rules.exchangeCode) ? 1 : 0,
  };
}
