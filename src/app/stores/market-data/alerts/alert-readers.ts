/*
 * Turns the records of listed alerts, listed notifications and live pushes into entities. Listed
 * alerts first pass through `alertsIn`, which evens out their field names, and then one by one
 * through `readAlert`. Both kinds of notification read their JSON texts before building anything,
 * so a broken one throws and leaves no half-made entity. All three readers end in `createAlert`,
 * where the defaults are set.
 */
import { AlertTypeCode, AlertUniverse } from '@protocol/codes/alerts';
import { recordsIn } from '@protocol/price/answer-sections';
import { AlertNotificationRecord, AlertPushRecord, AlertRecord } from '@protocol/price/alert-records';
import { criterionOf } from './alert-criteria';
import { AlertEntity, AlertNotificationEntity } from './alert-entity';
import { readOccurrence, readSettings } from './alert-settings';
import { alertTypeCode, isPriceAlert } from './alert-type';

/** Gives the name of a symbol. */
export type DescribeSymbol = (exchangeCode: string, symbolCode: string) => string;

/** An id or an exchange has either of two names. */
type ListedAlert = AlertRecord & { readonly alertId?: string; readonly exchangeCode?: string };

/** The alerts of an answer. */
export function alertsIn(content: unknown): readonly AlertRecord[] {
  // The names `alertID` and `exchange` win where a record has both, and the other names are taken
  // out of the result.
  return recordsIn<ListedAlert>(content).map(({ alertId, exchangeCode, ...record }) => ({
    ...record,
    alertID: record.alertID ?? alertId,
    exchange: record.exchange ?? exchangeCode,
    alertUniverse: record.alertUniverse ?? usualUniverse(record),
  }));
}

function usualUniverse({ symbolCode, type }: AlertRecord): AlertUniverse | undefined {
  // An options alert without a symbol becomes `Portfolio`, but with a symbol it becomes `Symbol`.
  // Without symbol and type it stays undefined.
  return symbolCode ? AlertUniverse.Symbol : type && criterionOf(alertTypeCode(type))?.universe;
}

export function readAlert(record: AlertRecord, describeSymbol: DescribeSymbol): AlertEntity {
  const { exchange = '', symbolCode = '' } = record;
  return createAlert(record, describeSymbol(exchange, symbolCode));
}

/** An entry of the list of notifications. Throws when its texts are no JSON. */
export function readNotification(
  record: AlertNotificationRecord,
  describeSymbol: DescribeSymbol,
): AlertNotificationEntity {
  const { notificationId, notificationBody = '[]', acknowledged = false, created = 0 } = record;
  const { exchange = '', symbol = record.symbolCode ?? '' } = readOccurrence(notificationBody);
  // Called only for its exception: the result isn't used, but without this call an entry with
  // broken `values` would get through, as nothing else here parses them.
  readSettings(record.values ?? '');
  // `alertID` stands before the spread so that the record's own id replaces it; `exchange` stands
  // after it so that the one from the body holds.
  const alert = createAlert({ alertID: '', ...record, exchange }, describeSymbol(exchange, symbol));
  return new AlertNotificationEntity(notificationId, notificationBody, alert, acknowledged, created);
}

/** A notification that comes while the application runs. Throws when its texts are no JSON. */
export function readPush(record: AlertPushRecord, describeSymbol: DescribeSymbol): AlertNotificationEntity {
  const { exchangeCode = '', symbolCode = '', message = '[]', values = '{}' } = record;
  const occurrence = readOccurrence(message);
  const settings = readSettings(values);
  const { exchange = exchangeCode, symbol = symbolCode } = occurrence;
  const identity = { ...record, alertID: '', exchange, symbolCode: symbol };
  if (!isPriceAlert(record.type)) {
    const alert = createAlert(identity, describeSymbol(exchange, symbol));
    return new AlertNotificationEntity(record.notificationId, message, alert, false, record.created ?? 0, true);
  }
  // What the message says is newer than what the alert was made with.
  const merged = JSON.stringify({ ...settings, ...occurrence });
  // The merged text serves as settings and as body. As it is an object and not a list,
  // `readOccurrence` later finds nothing in it, and figures such as `realValue` are taken from the
  // settings.
  const alert = createAlert({ ...identity, values: merged }, describeSymbol(exchangeCode, symbolCode));
  return new AlertNotificationEntity(undefined, merged, alert, false, record.lastTriggeredTime ?? 0, true);
}

function createAlert(record: AlertRecord, shortDesc: string): AlertEntity {
  // Trailing fields are passed on even when undefined, because the constructor's own defaults then
  // apply: 0 for times, an empty list for channels.
  return new AlertEntity(
    record.alertID,
    shortDesc,
    record.symbolCode ?? '',
    record.alertUniverse ?? '',
    record.active ?? false,
    record.type ?? AlertTypeCode.All,
    record.values ?? '{}',
    record.lastTriggeredTime,
    record.userId,
    record.created,
    record.exchange,
    record.channels,
  );
}
