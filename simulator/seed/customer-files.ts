import { RecurringPaymentFrequency } from '@protocol/codes/cash';
import { NotificationDeliveryChannel, NotificationPeriod } from '@protocol/codes/corporate-actions';
import { paymentTime } from '@protocol/trade/payment-days';
import type { CustomerFile, RecurringPayment } from '../back-office/customer-files';
import { customerDay } from '../accounts/times';
import seed from './users.json';

const DAY_MS = 86_400_000;

type FileSeed = Partial<CustomerFile>;

/** Set up forty days ago and paid once since. */
function recurringPayments(now: number): readonly RecurringPayment[] {
  const createdAt = customerDay(now) - 40 * DAY_MS;
  const frequency = RecurringPaymentFrequency.Monthly;
  const [lastAt = now, nextAt = now] = [1, 2].map(nth => paymentTime(createdAt, frequency, nth));
  const shared = { currency: 'USD', frequency, createdAt, lastAt, nextAt };
  return [
    { ...shared, id: 'RP1', account: 'S1002', key: 'NSDQ~ACME', amount: 150 },
    { ...shared, id: 'RP2', account: 'S1003', key: 'CFSFUNDS~FGULFA', amount: 500 },
  ];
}

function messages(now: number): CustomerFile['messages'] {
  return [
    { time: now - 20 * DAY_MS, subject: 'Welcome', text: 'Our dealing room is open from 8 to 16 o’clock.' },
    { time: now - 6 * DAY_MS, subject: 'Holiday', text: 'The Gulf Exchange stays closed on the first of January.' },
    { time: now - 0.8 * DAY_MS, subject: 'New in the workstation', text: 'Market depth is new in the workstation.' },
    { time: now - 0.1 * DAY_MS, subject: 'Notice', text: 'The exchange closes early today.' },
  ];
}

/** Customers who use more of the back office than its standard, by login name. */
function specialFiles(now: number): Readonly<Record<string, FileSeed>> {
  return {
    sara: { recurringPayments: [...recurringPayments(now)], messages: messages(now) },
    rest: { messages: messages(now) },
    huda: {
      messages: messages(now),
      notificationSchedules: [NotificationPeriod.AsItsRecieved, NotificationPeriod.OneDay, NotificationPeriod.OneWeek],
      notificationChannels: [NotificationDeliveryChannel.Popup],
      campaign: 'Market depth is new in the workstation.',
    },
  };
}

/** By user id. */
export function customerFileSeed(now: number): ReadonlyMap<string, FileSeed> {
  const special = specialFiles(now);
  return new Map(
    seed.users.map(({ userId, loginName, email }, index) => [
      userId,
      { contact: contactOf(index, email), ...special[loginName] },
    ]),
  );
}

function contactOf(index: number, email = ''): FileSeed['contact'] {
  return {
    email,
    primaryMobile: `+9655000${String(1000 + index)}`,
    homeTel: '',
    officeTel: '',
    country: 'KW',
    addressLine1: `${index + 1} Harbour Street`,
    addressLine2: 'Kuwait City',
    jobTitle: '',
    empName: '',
    empAddress: '',
    empPostCode: '',
    empCountry: '',
    empNature: '',
  };
}
