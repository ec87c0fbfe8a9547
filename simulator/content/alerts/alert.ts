import { AlertType, AlertTypeCode } from '@protocol/codes/alerts';
import { parseRecord, textOf } from '@protocol/json';

/** An alert as it is stored and listed; `values` is the JSON text with the settings of its criterion. */
export interface Alert {
  readonly alertID: string;
  readonly userId: string;
  readonly symbolCode: string;
  readonly exchange: string;
  readonly alertUniverse: string;
  readonly type: AlertTypeCode;
  readonly values: string;
  readonly channels: readonly string[];
  readonly created: number;
  readonly active: boolean;
  /** 0 until it triggers for the first time. */
  readonly lastTriggeredTime: number;
}

export interface AlertNotification {
  readonly notificationId: string;
  readonly notificationBody: string;
  readonly alertID: string;
  readonly userId: string;
  readonly symbolCode: string;
  readonly alertUniverse: string;
  readonly active: boolean;
  readonly type: AlertTypeCode;
  readonly values: string;
  readonly acknowledged: boolean;
  readonly created: number;
}

/** What a customer decides about an alert. */
export type AlertDraft = Pick<
  Alert,
  'symbolCode' | 'exchange' | 'alertUniverse' | 'type' | 'values' | 'channels' | 'active'
>;

/** Reads the alert record of a save; undefined when it cannot be one. Clients may send the type as its number. */
export function readAlertDraft(record: Readonly<Record<string, unknown>>): AlertDraft | undefined {
  const type = readType(record['type']);
  const { values, channels } = record;
  if (!type || typeof values !== 'string' || parseRecord(values) === undefined) return undefined;
  return {
    type,
    values,
    symbolCode: textOf(record['symbolCode']),
    exchange: textOf(record['exchange'] ?? record['exchangeCode']),
    alertUniverse: textOf(record['alertUniverse']) || 'symbol',
    channels: Array.isArray(channels) ? channels.filter(each => typeof each === 'string') : ['PUSH'],
    active: record['active'] !== false,
  };
}

/** Only types that have a number can be chosen; the other codes belong to filters. */
function readType(value: unknown): AlertTypeCode | undefined {
  const names = Object.values(AlertType).filter(name => typeof name === 'string') as (keyof typeof AlertType)[];
  const name = names.find(each => AlertTypeCode[each] === value || String(AlertType[each]) === String(value));
  return name && AlertTypeCode[name];
}
