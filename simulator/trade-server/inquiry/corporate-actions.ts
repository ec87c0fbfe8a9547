import { InquiryRequestTypes as Type } from '@protocol/trade/message-types';
import { NotificationDeliveryChannel, NotificationPeriod } from '@protocol/codes/corporate-actions';
import type { TradeRecord } from '../../accounts/accounts';
import type { CorporateActionPage } from '../../back-office/corporate-action-records';
import { Fields } from '../../orders/fields';
import type { BackOffice } from '../../back-office/back-office';
import type { HandlerGroup, HandlerTable, TradeAnswer } from '../handlers';

/** What companies do for their shareholders, and what a holder may choose. */
export const corporateActionHandlers: HandlerGroup = ({ backOffice }): HandlerTable => {
  const { corporateActions, corporateActionRecords, files } = backOffice;
  return {
    [Type.CorporateActionsNotifications]: ({ userId }) => {
      const { notificationSchedules, notificationChannels } = files.of(userId);
      return {
        data: { notificationScheduleList: notificationSchedules, notificationChannelsList: notificationChannels },
      };
    },
    [Type.CorporateActionsElectionTicketOptions]: ({ userId }, data) => {
      const fields = new Fields(data);
      const reference = fields.text('corporateActionEventReference');
      const options = corporateActions.options(userId, fields.text('securityAccountNumber'), reference);
      const [underlyingExchange, underlyingSymbol] = reference.split('-');
      return {
        data: {
          corporateActionOptionsList: options.map(({ id, code, name, isDefault, rate }) => ({
            corporateActionOptionEventID: id,
            corporateActionOptionEventName: name,
            corporateActionOptionEventCode: code,
            isDefault,
            optionRate: rate,
            underlyingSymbol,
            underlyingExchange,
          })),
        },
      };
    },
    [Type.CorporateActionsHistory]: ({ userId }, data) => pageAnswer(corporateActionRecords.past(userId, data)),
    [Type.UpcomingCorporateActions]: ({ userId }, data) => pageAnswer(corporateActionRecords.upcoming(userId, data)),
    [Type.UpcomingCorporateActionPopupEvents]: ({ userId }) => ({ data: upcomingEvents(backOffice, userId) }),
  };
};

function pageAnswer({ records, total }: CorporateActionPage): TradeAnswer {
  return { data: { corporateActionsRecordList: records, totalRecords: total } };
}

/** The lists of the customer's chosen periods; the others stay empty, all of them if he wants no popups. */
export function upcomingEvents({ files, corporateActionRecords: records }: BackOffice, userId: string): TradeRecord {
  const { notificationSchedules, notificationChannels } = files.of(userId);
  const wantsPopups = notificationChannels.includes(NotificationDeliveryChannel.Popup);
  const list = (period: NotificationPeriod, read: () => readonly TradeRecord[]): readonly TradeRecord[] =>
    wantsPopups && notificationSchedules.includes(period) ? read() : [];
  return {
    corporateActionsAsItsReceivedRecordList: list(NotificationPeriod.AsItsRecieved, () => records.announced(userId)),
    corporateActionsOneDayRecordList: list(NotificationPeriod.OneDay, () => records.within(userId, 1, 2)),
    corporateActionsSameDayRecordList: list(NotificationPeriod.SameDay, () => records.within(userId, 0, 1)),
    corporateActionsOneWeekRecordList: list(NotificationPeriod.OneWeek, () => records.within(userId, 2, 8)),
  };
}
