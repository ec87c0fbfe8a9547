/*
 * Turns two kinds of master data, the rule list and the exchange configuration, into one map from
 * exchange code to rule key to value. `withRules` and `withExchanges` bring their records into the
 * same shape of entries, and `withEntries` merges these into what is known already. Neither
 * changes the map it is given: the caller must keep the returned one.
 */
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { ExchangeConfigRecord, TradingRuleRecord } from '@protocol/trade/master-data-records';

/** What an exchange allows, by the keys of `TradingRuleTypes`. */
export type ExchangeRules = ReadonlyMap<string, unknown>;

/** By exchange code; "*" holds for all exchanges. */
export type ExchangeConfigMap = ReadonlyMap<string, ExchangeRules>;

/**
 * Rules whose condition is a comma-separated list. A key missing here keeps its condition as one
 * string, so readers of a rule depend on its place in this set.
 */
const listRules: ReadonlySet<string> = new Set([
  TradingRuleTypes.Amend,
  TradingRuleTypes.Cancel,
  TradingRuleTypes.AmendOrderTypes,
  TradingRuleTypes.AmendTif,
  TradingRuleTypes.AmendFields,
  TradingRuleTypes.AmendPriceDisableOrderTypes,
  TradingRuleTypes.MiniOrderTypes,
]);

/** Adds the rules of the rule list; later ones replace earlier ones of the same exchange and key. */
export function withRules(known: ExchangeConfigMap, rules: readonly TradingRuleRecord[]): ExchangeConfigMap {
  const entries = rules.flatMap(({ exchange, ruleId, condition = '' }) => {
    // "0,1" becomes ['0', '1'] for a list rule; an absent or empty condition becomes [''], not an
    // empty list.
    const value = listRules.has(ruleId) ? condition.split(',') : condition;
    // A record for "GLF,NSDQ" gives two entries, one for each code.
    return exchange.split(',').map(code => [code, [[ruleId, value]]] as const);
  });
  return withEntries(known, entries);
}

/** Adds what the exchanges are configured to. */
export function withExchanges(known: ExchangeConfigMap, records: readonly ExchangeConfigRecord[]): ExchangeConfigMap {
  return withEntries(
    known,
    records.map(record => [record.exchange, exchangeRules(record)] as const),
  );
}

type RuleEntry = readonly [key: string, value: unknown];

function exchangeRules(record: ExchangeConfigRecord): readonly RuleEntry[] {
  const { configInfoList = [], tradeSessionInfoList, allowedSessions, flagToolTip } = record;
  const toolTips = flagToolTip && new Map(flagToolTip.map(({ flagId, responseText }) => [flagId, responseText]));
  const settings: readonly RuleEntry[] = [
    [TradingRuleTypes.TradingSessionDetails, tradeSessionInfoList],
    [TradingRuleTypes.AllowedTradingSessions, allowedSessions],
    [TradingRuleTypes.ExchangeWatchlistTooltips, toolTips],
    [TradingRuleTypes.OvernightTradingSessionEnable, record.enableOvernightSession],
    [TradingRuleTypes.EnableKVRManagedGTCGTD, record.enableKVRManagedGTCGTD],
  ];
  // The settings come last, so they win over a configInfoList entry with the same key. Only null
  // and undefined are dropped, since false and 0 are real settings.
  return [
    ...configInfoList.map(({ fieldType, value }) => [fieldType, value] as const),
    ...settings.filter(([, value]) => value !== undefined && value !== null),
  ];
}

function withEntries(
  known: ExchangeConfigMap,
  entries: readonly (readonly [exchange: string, rules: readonly RuleEntry[]])[],
): ExchangeConfigMap {
  const exchanges = new Map(known);
  // The rules of an exchange are copied before the new ones are added, so keys not named in this
  // batch survive.
  for (const [code, rules] of entries) exchanges.set(code, new Map([...(exchanges.get(code) ?? []), ...rules]));
  return exchanges;
}
