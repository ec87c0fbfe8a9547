import { AlertOperation, AlertTypeCode } from '@protocol/codes/alerts';
import { AlertListParameters } from '@protocol/price/alert-records';
import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import { endOfPresent, subMonthsFromDate } from '@app/core/formatting/date-difference';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { generateKey } from '@app/core/formatting/keys';
import { PriceParameters } from '@app/core/price/price-parameters';

/** A list of alerts, or of the notifications that they raised. */
export interface AlertsListRequest {
  readonly isNotificationList?: boolean;
  /** Of notifications: those that the user has opened. */
  readonly isSeen?: boolean;
  /** The list goes on behind this entry. */
  readonly nextID?: string | undefined;
  readonly alertType?: AlertTypeCode | undefined;
  readonly noOfRows?: number;
  /** 0 and 1 both mean the first page. */
  readonly pageIndex?: number;
}

const PERIOD_MONTHS = 3;
/** Before there were any: as long as an alert is active, the customer can find it and end it. */
const FIRST_DAY = new Date(2000, 0, 1).getTime();
const MINUTE_PATTERN = 'YYYYMMDDHHmm';
const MOMENT_PATTERN = 'YYYYMMDDHHmmss';

export function alertsListParameters(request: AlertsListRequest, now: number, dateTexts: DateTexts): PriceParameters {
  const { isNotificationList = false, isSeen = false, nextID, alertType, noOfRows, pageIndex = 0 } = request;
  const start = isNotificationList
    ? readDate(subMonthsFromDate(writeDate(now, MINUTE_PATTERN), PERIOD_MONTHS), MINUTE_PATTERN)
    : FIRST_DAY;
  const write = (time: number) =>
    isNotificationList ? dateTexts.formatJSDate(new Date(time), MOMENT_PATTERN) : dateTexts.getStringDate(time);
  const operation = isNotificationList ? AlertOperation.NotificationList : AlertOperation.List;
  const PARAM: AlertListParameters = {
    ...(nextID && { 'NEXT-ID': nextID }),
    ...(alertType && alertType !== AlertTypeCode.All && { TYPE: alertType }),
    'START-DATE': write(start),
    'END-DATE': write(endOfPresent(now)),
    ...(!isNotificationList && { 'SORT-ASC': true, 'SORT-FIELD': 'alertId' }),
    ACKNOWLEDGED: isSeen,
    ...(!isNotificationList && { STATUS: true }),
  };
  return {
    apm: { MTYPE: operation, PARAM },
    token: generateKey(operation, isSeen ? 'true' : ''),
    pgs: noOfRows,
    pgi: pageIndex,
  };
}
