import { isObject } from '../json';
import { CashRequestRecord, ClosedPositionRecord, ExerciseRecord, TransactionRecord } from './history-records';
import {
  AccountSummaryRecord,
  CorporateActionRecord,
  ElectionOptionRecord,
  HoldingRecord,
  OrderRecord,
  PortfolioRecord,
} from './records';

/** Readers can live without any field of a record but those that say whose it is. */
export function isOrderRecord(value: unknown): value is OrderRecord {
  return hasTexts(value, ['clientOrderId']);
}

export function isHoldingRecord(value: unknown): value is HoldingRecord {
  return hasTexts(value, ['securityAccountNumber', 'exchange', 'symbol']);
}

export function isAccountSummaryRecord(value: unknown): value is AccountSummaryRecord {
  return hasTexts(value, ['securityAccountNumber']);
}

export function isPortfolioRecord(value: unknown): value is PortfolioRecord {
  return hasTexts(value, ['securityAccountNumber']);
}

export function isClosedPositionRecord(value: unknown): value is ClosedPositionRecord {
  return hasTexts(value, ['exchange', 'symbol']);
}

export function isTransactionRecord(value: unknown): value is TransactionRecord {
  return hasTexts(value, ['transactionId']);
}

export function isCashRequestRecord(value: unknown): value is CashRequestRecord {
  return hasTexts(value, ['requestId']);
}

export function isExerciseRecord(value: unknown): value is ExerciseRecord {
  return isObject(value);
}

export function isCorporateActionRecord(value: unknown): value is CorporateActionRecord {
  return hasTexts(value, ['corporateActionEventReference']);
}

export function isElectionOptionRecord(value: unknown): value is ElectionOptionRecord {
  return hasTexts(value, ['corporateActionOptionEventID']);
}

/** The sound records of a list; anything else, also what is no list, is dropped. */
export function recordsOf<T>(value: unknown, isRecord: (entry: unknown) => entry is T): readonly T[] {
  return Array.isArray(value) ? value.filter(isRecord) : [];
}

function hasTexts(value: unknown, names: readonly string[]): boolean {
  return isObject(value) && names.every(name => typeof value[name] === 'string' && value[name] !== '');
}
