import { recordsIn } from '@protocol/price/answer-sections';
import { TradeRecord } from '@protocol/trade/data';
import { endOfPresent } from '@app/core/formatting/date-difference';
import { writeDate } from '@app/core/formatting/date-pattern';
import { partInLanguage } from './message-parts';

export interface AdminMessage {
  readonly messageSubject?: string;
  readonly messageLog?: string;
  /** "YYYYMMDDHHmmss" in UTC. */
  readonly date: string;
}

const REQUEST_TIME = 'YYYYMMDDHHmmss';
const OPENING_LENGTH = 160;

/** The period that messages are asked for: what has come since yesterday. */
export function lastDay(now: number): { readonly fromDate: string; readonly toDate: string } {
  const startDate = new Date(now);
  startDate.setDate(startDate.getDate() - 1);
  return { fromDate: writeDate(startDate.getTime(), REQUEST_TIME), toDate: writeDate(endOfPresent(now), REQUEST_TIME) };
}

/** The newest first, each in the language of the reader. */
export function readMessages({ messageLog }: TradeRecord, languageCode: string): readonly AdminMessage[] {
  const inLanguage = (text = '') => partInLanguage(text, languageCode === 'AR');
  return recordsIn<AdminMessage>(messageLog)
    .map(message => ({
      ...message,
      messageSubject: inLanguage(message.messageSubject),
      messageLog: inLanguage(message.messageLog),
    }))
    .toReversed()
    .sort((one, other) => String(other.date).localeCompare(String(one.date)));
}

/** Its first words. */
export function openingOf({ messageLog = '' }: AdminMessage): string {
  const text = messageLog.trim();
  if (text.length <= OPENING_LENGTH) return text;
  return `${text.slice(0, OPENING_LENGTH).replace(/\s+\S*$/, '')} \u2026`;
}
