import { isRecord, parseJson } from '@protocol/json';
import { Entitlements, entitlementKeys } from '@protocol/codes/accounts';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import {
  ResponseFieldType,
  ResponseTag,
  TradeFieldName,
  TradeResponseTags,
  tradeFieldByName,
} from '@protocol/trade/tags';
import type { HttpAnswer } from '../server/routes';
import { otherForm } from './ways-to-write';

/** By their names. */
const entitlementNumbers = new Map(Object.entries(entitlementKeys).map(([code, key]) => [key, Number(code)]));

type Tags = Readonly<Record<string, unknown>>;

const { array, boolean, json, map, number, string, stringDataArray } = ResponseFieldType;

/** Fields that a brokerage may know nothing of. */
const OPTIONAL: ReadonlySet<string> = new Set<TradeFieldName>([
  ...(['masterDataVersionList', 'isFullList', 'securityAccountList', 'digitalAgreementExchangeList'] as const),
  ...(['averagePrice', 'netOrderValue', 'totalCoveredCallHoldingQty', 'retryTime', 'holdingType'] as const),
]);

/** Told only while there is any. */
const UNLESS_NONE: ReadonlySet<string> = new Set<TradeFieldName>([
  ...(['buyPending', 'sellPending', 'sellPendingUnits', 'daySellPending', 'netDayHolding', 'pledgedQty'] as const),
  ...(['stopPrice', 'maximumPrice', 'bracketStopLoss', 'bracketTakeProfit', 'minimumQuantity', 'maximumFlow'] as const),
]);

/** These tell in their header alone how a request for money went; only a transfer always has a status of its own. */
const moneyAnswers: readonly number[] = [FinanceResponseTypes.Deposit, FinanceResponseTypes.Withdraw];

/** Orders, accounts and money, as tersely as a trade back end may tell of them. */
export function terseTrade(frame: string): readonly string[] {
  const message = parseJson(frame);
  return [isEnvelope(message) ? JSON.stringify(terseEnvelope(message)) : frame];
}

/** The same over HTTP: logins come as they are, refused ones by their status, and renewals within a `response`. */
export function terseTradeAnswer(answer: HttpAnswer): HttpAnswer {
  const { body } = answer;
  if (isRecord(body)) return { ...answer, body: terseRecord(body) };
  const message = typeof body === 'string' ? parseJson(body) : undefined;
  if (!isRecord(message)) return answer;
  const inner = message['response'];
  if (isEnvelope(inner)) {
    const status = inner.HED['RES_STS'] === 0 ? 401 : answer.status;
    return { ...answer, status, body: JSON.stringify(terseEnvelope(inner)) };
  }
  return isEnvelope(message) ? { ...answer, body: JSON.stringify({ response: terseEnvelope(message) }) } : answer;
}

function terseEnvelope({ HED, DAT }: Envelope): object {
  const { VER: _version, CL_REQ_ID: _request, ERR_CDE: code, ...header } = HED;
  const isOfMoney = HED['MSG_GRP'] === TradeMetaGroups.Finance && moneyAnswers.includes(Number(HED['MSG_TYP']));
  const isRefusedOrder = HED['MSG_GRP'] === TradeMetaGroups.Trading && HED['RES_STS'] === 0;
  const { STS: status, ORD_DTL: order, ...data } = isRecord(DAT) ? DAT : {};
  const left = { ...data, ...(!isOfMoney && { STS: status }), ...(!isRefusedOrder && { ORD_DTL: order }) };
  return { HED: { ...header, ...(code !== 0 && { ERR_CDE: code }) }, DAT: terseRecord(left) };
}

function terseRecord(record: Tags): Tags {
  const entries = Object.entries(record).flatMap(([tag, value]) => {
    const field = TradeResponseTags.get(tag);
    const isLeftOut =
      value === undefined ||
      value === '' ||
      (field && (OPTIONAL.has(field.name) || (value === 0 && UNLESS_NONE.has(field.name))));
    return isLeftOut ? [] : [[tag, field && value !== null ? terseField(field, value) : value] as const];
  });
  return Object.fromEntries(entries);
}

function terseField({ name, type }: ResponseTag, value: unknown): unknown {
  const isFlag = tradeFieldByName.get(name)?.type === 'f' && (value === 0 || value === 1);
  return isFlag ? (value ? 'Y' : 'N') : terseValue(type, value);
}

/** Numbers for texts, texts for numbers, lists from their end, those of plain values as one text, and no list of one record. */
function terseValue(type: ResponseFieldType, value: unknown): unknown {
  if (type === string || type === number || type === boolean) return otherForm('', value);
  if (type === map) return isRecord(value) ? terseRecord(value) : value;
  if (type === stringDataArray || type === json) return JSON.stringify(Array.isArray(value) ? plainList(value) : value);
  if (type !== array || !Array.isArray(value)) return value;
  const entries = value.map((entry: unknown) => (isRecord(entry) ? terseRecord(entry) : entry)).reverse();
  return entries.length === 1 ? entries[0] : entries;
}

/** Rights have a number each, also where their names are in use. */
function plainList(values: readonly unknown[]): readonly unknown[] {
  return values.map(value => entitlementNumbers.get(value as Entitlements) ?? value).reverse();
}

interface Envelope {
  readonly HED: Tags;
  readonly DAT?: unknown;
}

function isEnvelope(value: unknown): value is Envelope {
  return isRecord(value) && isRecord(value['HED']);
}
