import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { parseRecord } from '@protocol/json';
import { TradeSessionRecord } from '@protocol/trade/master-data-records';
import { TradeAccountRecord } from '@protocol/trade/records';
import { ExecutingBrokerRecord } from '@protocol/trade/user-record';
import { ExchangeConfigMap, ExchangeRules } from '../user/exchange-config';
import { readRuleFunction } from './rule-reader';

/** Codes as a list, or joined in a text: both forms are in use. */
export type CodeList = readonly string[] | string;

/** The rules that are more than a text. */
interface SpecialRules {
  readonly [TradingRuleTypes.Amend]: CodeList;
  readonly [TradingRuleTypes.Cancel]: CodeList;
  readonly [TradingRuleTypes.AmendOrderTypes]: CodeList;
  readonly [TradingRuleTypes.AmendTif]: CodeList;
  readonly [TradingRuleTypes.AmendFields]: CodeList;
  readonly [TradingRuleTypes.AmendPriceDisableOrderTypes]: CodeList;
  readonly [TradingRuleTypes.MiniOrderTypes]: CodeList;
  readonly [TradingRuleTypes.TradingSessionDetails]: readonly TradeSessionRecord[];
  readonly [TradingRuleTypes.ExchangeWatchlistTooltips]: ReadonlyMap<string, string>;
  readonly [TradingRuleTypes.OvernightTradingSessionEnable]: number | boolean;
  readonly [TradingRuleTypes.EnableKVRManagedGTCGTD]: number | boolean;
}

export type RuleValue<Key extends TradingRuleTypes> = Key extends keyof SpecialRules ? SpecialRules[Key] : string;

export interface RuleParameters {
  /** The rule that counts where there is none under the first key. */
  readonly subType?: TradingRuleTypes;
  /** What the value of the rule hangs on, such as the order type. */
  readonly param1?: unknown;
}

const ALL_EXCHANGES = '*';

/** The exchange's own rule, else the one for all exchanges. */
export function findRule<Key extends TradingRuleTypes>(
  config: ExchangeConfigMap,
  exchangeCode: string,
  key: Key,
): RuleValue<Key> | undefined {
  const value = ruleOf(config.get(exchangeCode), key) ?? ruleOf(config.get(ALL_EXCHANGES), key);
  return value as RuleValue<Key> | undefined;
}

/** As `findRule`, with a second key; a value that hangs on a parameter is worked out for it. */
export function findRuleFor(
  config: ExchangeConfigMap,
  exchangeCode: string,
  key: TradingRuleTypes,
  parameters?: RuleParameters,
): unknown {
  const keys = parameters?.subType ? [key, parameters.subType] : [key];
  const places = [config.get(exchangeCode), config.get(ALL_EXCHANGES)];
  const found = places.flatMap(rules => keys.map(name => ruleOf(rules, name)));
  const value = found.find(candidate => candidate !== undefined);
  return parameters ? valueFor(value, parameters.param1) : value;
}

/** One of the codes equals the value; of codes in a text, one of its characters may do. */
export function holdsCode(codes: CodeList | undefined, value: string | null | undefined): boolean {
  return !!codes && !!value && codes.includes(value);
}

/** What the brokers who serve these accounts take, in place of what the exchange allows in general. */
export function withExecutingBrokers(
  config: ExchangeConfigMap,
  accounts: readonly TradeAccountRecord[],
  brokers: readonly ExecutingBrokerRecord[],
): ExchangeConfigMap {
  const exchanges = new Map(config);
  for (const account of accounts) {
    for (const broker of brokers.filter(candidate => serves(candidate, account))) {
      const rules = exchanges.get(account.exchange);
      if (rules) exchanges.set(account.exchange, new Map([...rules, ...brokerRules(broker)]));
    }
  }
  return exchanges;
}

function ruleOf(rules: ExchangeRules | undefined, key: TradingRuleTypes): unknown {
  const value = rules?.get(key);
  return value === '' || value === null ? undefined : value;
}

function valueFor(rule: unknown, parameter: unknown): unknown {
  if (typeof rule !== 'string') return rule;
  if (rule.includes('function')) return readRuleFunction(rule)?.(parameter);
  return rule.trimStart().startsWith('{') ? tableValue(rule, String(parameter)) : rule;
}

/** Some institutions keep a table from order type to value. One that can't be read says nothing. */
function tableValue(text: string, key: string): unknown {
  const table = parseRecord(text) ?? {};
  return Object.hasOwn(table, key) ? table[key] : undefined;
}

/** Ids are numbers, written by some back ends with leading zeros. */
function serves(broker: ExecutingBrokerRecord, { exchange, brokerId }: TradeAccountRecord): boolean {
  if (broker.exchange !== exchange || !broker.brokerId || !brokerId) return false;
  return broker.brokerId === brokerId || Number(broker.brokerId) === Number(brokerId);
}

function brokerRules({ tifType, side, orderType }: ExecutingBrokerRecord): readonly (readonly [string, string])[] {
  const rules = [
    [TradingRuleTypes.Tif, tifType],
    [TradingRuleTypes.OrderSide, side],
    [TradingRuleTypes.OrderType, orderType],
  ] as const;
  return rules.flatMap(([key, codes]) => (codes === undefined || codes === '' ? [] : [[key, String(codes)] as const]));
}
