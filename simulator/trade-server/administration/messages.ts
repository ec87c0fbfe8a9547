/*
 * Passes customers' questions on to the outbox and lists the messages kept in their files. Both
 * kinds of question come from one factory, inquiry, and differ only in the subject and in the
 * fields they read. The message log filters the file's messages by a period.
 */
import { ContactPreference, FeedbackType } from '@protocol/codes/accounts';
import { AdminServiceRequestTypes as Type } from '@protocol/trade/message-types';
import { wireTime } from '../../accounts/times';
import { Fields } from '../../orders/fields';
import type { HandlerGroup, HandlerTable, TradeHandler } from '../handlers';

/**
 * Longer questions are cut to this length, not refused.
 */
const LONGEST_INQUIRY = 10_000;

/** Messages of the house to a customer, and his questions to it. */
export const messageHandlers: HandlerGroup = ({ access, backOffice }): HandlerTable => {
  const inquiry =
    (subject: string, read: (fields: Fields) => readonly string[]): TradeHandler =>
    ({ userId }, data) => {
      // Empty parts are dropped before joining, so an inquiry with only a ticker and a price reads
      // as those two with a single comma between them.
      const text = read(new Fields(data)).filter(Boolean).join(', ').slice(0, LONGEST_INQUIRY);
      access.outbox.send(userId, subject, text);
      return { data: { status: 1 } };
    };

  return {
    [Type.SendInquiry]: inquiry('Question to the service', fields => [
      FeedbackType[fields.number('inquiryType')] ?? '',
      `answer: ${ContactPreference[fields.number('inquiryChannel')] ?? 'not said'}`,
      fields.text('messageContent'),
    ]),
    [Type.SendFixedIncomeInquiry]: inquiry('Question about a bond', fields =>
      ['tickerContent', 'isinContent', 'actionContent', 'priceContent', 'notionalContent', 'messageContent'].map(name =>
        fields.text(name),
      ),
    ),
    [Type.MessageLog]: ({ userId }, data) => {
      const fields = new Fields(data);
      // Days or moments: the period is as exact as its ends.
      const [from, to] = [fields.text('fromDate'), fields.text('toDate') || '99999999'];
      // Each end is compared with as much of the time as it has characters. An end of eight digits
      // looks at the first eight only, so a message late on the last day still counts. An empty
      // start lets everything through, and a missing end becomes all nines.
      const isAsked = (time: string): boolean => time.slice(0, from.length) >= from && time.slice(0, to.length) <= to;
      const messages = backOffice.files.of(userId).messages.filter(({ time }) => isAsked(wireTime(time)));
      const records = messages.map(({ time, subject, text }) => ({
        messageSubject: subject,
        messageLog: text,
        date: wireTime(time),
      }));
      return { data: { messageLog: records } };
    },
  };
};
