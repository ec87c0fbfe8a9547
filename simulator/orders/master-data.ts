import { ALL_TRADING_SESSIONS, TradingSession } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import type { TradeRecord } from '../accounts/accounts';
import { brokerOf } from '../accounts/customer-records';
import { exchangeRules, type ExchangeRules } from './rules';

const SESSION_NAMES: Readonly<Record<string, string>> = {
  [TradingSession.MARKET_HOURS]: 'Regular',
  [TradingSession.PRE_MARKET]: 'Pre-market',
  [TradingSession.POST_MARKET]: 'Post-market',
  [TradingSession.OVN_MARKET]: 'Overnight',
  [ALL_TRADING_SESSIONS]: 'All sessions',
};

/** The records of `exchangeLevelConfigList`. */
export function exchangeConfiguration(): readonly TradeRecord[] {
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
    enableKVRManagedGTCGTD: 0,
  }));
}

/** The records of `executingBrokerList`: each exchange is served by one broker. */
export function executingBrokers(exchangeCodes: readonly string[]): readonly TradeRecord[] {
  return exchangeRules.filter(rules => exchangeCodes.includes(rules.exchangeCode)).map(brokerRecord);
}

function brokerRecord(rules: ExchangeRules): TradeRecord {
  return {
    exchange: rules.exchangeCode,
    brokerId: brokerOf(rules.exchangeCode),
    tifType: rules.tifs.join(','),
    side: rules.sides.join(','),
    orderType: rules.orderTypes.join(','),
    isOptionExerciseEnabled: ['NSDQ', 'NYSE', 'AMEX', 'OPRA'].includes(rules.exchangeCode) ? 1 : 0,
  };
}
