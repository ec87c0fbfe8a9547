import { PriceAnswerStatus } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { Customer } from '../../accounts/accounts';
import type { Language } from '../../reference-data/text';

/** What an answer says beside message type and token; `MT` here replaces the type of the request. */
export type Sections = Readonly<Record<string, unknown>>;

export interface Asker {
  readonly customer: Customer;
  readonly language: Language;
}

/** Answers one kind of request on the reference-data socket. */
export type MetaHandler = (request: PriceRequest, asker: Asker) => Sections;

export const nothingFound: Sections = { STC: PriceAnswerStatus.NoData, NOR: 0 };

export function failure(reason: string): Sections {
  return { STC: PriceAnswerStatus.Failed, DSC: reason };
}

const MAX_PAGE_SIZE = 500;

/** Records a page, as the client wishes within reason. */
export function pageSizeOf({ PGS }: PriceRequest, usualSize: number): number {
  return Math.min(Math.max(1, Math.floor(PGS ?? usualSize)), MAX_PAGE_SIZE);
}

/** The page asked for; pages count from 0. */
export function pageIndexOf({ PGI }: PriceRequest): number {
  return Math.max(0, Math.floor(PGI ?? 0));
}

/** One page of a list with the number of all matches. Only what is shown is written. */
export function pageOf<T>(
  name: string,
  records: readonly T[],
  request: PriceRequest,
  usualSize: number,
  write: (record: T) => unknown = record => record,
): Sections {
  const size = pageSizeOf(request, usualSize);
  const page = pageIndexOf(request);
  const shown = records.slice(page * size, (page + 1) * size);
  return shown.length === 0
    ? { ...nothingFound, NOR: records.length, [name]: [] }
    : { STC: PriceAnswerStatus.Good, NOR: records.length, PGI: page, [name]: shown.map(write) };
}

/** The texts of a value in `APM` that may be one text or a list of them. */
export function textsOf(value: unknown): readonly string[] {
  const list: readonly unknown[] = Array.isArray(value) ? value : [value];
  return list.filter(item => typeof item === 'string' && item !== '') as string[];
}
