/*
 * Builds the table that maps administration request types to their handlers, joining the contact,
 * message and setting tables with the entries written here. Each handler acts for the userId of
 * its caller, passes the work to accounts, back office or sessions, and shapes the result into an
 * answer. Handlers that change stored data call state.changed, either themselves or through saved.
 */
import { AdminServiceRequestTypes as Type } from '@protocol/trade/message-types';
import { createCustomerProfile, customerProfiles } from '../../back-office/customer-profiles';
import type { Outcome, TradeRecord } from '../../accounts/accounts';
import { notFound } from '../../accounts/outcome';
import { Fields } from '../../orders/fields';
import { answerOf, HandlerGroup, HandlerTable, TradeAnswer, WRONG_PARAMETERS } from '../handlers';
import { contactHandlers } from './contacts';
import { campaignRecord, institutionalData } from './institution';
import { messageHandlers } from './messages';
import { settingHandlers } from './settings';

export const administrationHandlers: HandlerGroup = (environment, push): HandlerTable => {
  const { access, accounts, backOffice, state } = environment;
  const { recurringPayments, subscriptions } = backOffice;

  // Turns an outcome into an answer, and reports a change of state only if the outcome wasn't
  // refused.
  const saved = (outcome: Outcome<TradeRecord>): TradeAnswer => {
    if (!outcome.refused) state.changed();
    return answerOf(outcome);
  };

  return {
    ...contactHandlers(environment, push),
    ...messageHandlers(environment, push),
    ...settingHandlers(environment, push),
    // The institution's data is the same for all, but the campaigns come from the customer's own
    // file: none, one or two records. The plain campaign takes campaignRecord's default type 3,
    // while a product campaign brings its own. Spreading into a new object leaves the shared
    // institutionalData as it is.
    [Type.InstitutionalData]: ({ userId }) => {
      const { campaign, productCampaign } = backOffice.files.of(userId);
      const serviceCampaignRecords = [
        ...(campaign ? [campaignRecord(campaign)] : []),
        ...(productCampaign ? [campaignRecord(productCampaign.text, productCampaign.type)] : []),
      ];
      return { data: { ...institutionalData, serviceCampaignRecords } };
    },
    [Type.CreateCashAccount]: ({ userId }, data) => {
      const outcome = accounts.createCashAccount(userId, new Fields(data).text('currency'));
      const answer = saved(outcome);
      // Status and reason also go into the data. On a refusal they replace the data altogether; on
      // success status 1 is added to what the outcome gave.
      return {
        ...answer,
        data: outcome.refused ? { status: 0, failedReason: outcome.reason } : { ...answer.data, status: 1 },
      };
    },
    [Type.RecurringPaymentCreation]: ({ userId }, data) => saved(recurringPayments.create(userId, data)),
    [Type.CancelRecurringPayment]: ({ userId }, data) =>
      saved(recurringPayments.cancel(userId, new Fields(data).text('recurringPaymentId'))),
    [Type.GetRecurringPaymentExists]: ({ userId }) => ({
      data: { recurringPaymentList: recurringPayments.list(userId) },
    }),
    [Type.CustomerProfileList]: () => ({ data: { profileList: customerProfiles } }),
    [Type.CustomerProfileCreate]: ({ userId }, data) => {
      const profileId = new Fields(data).text('profileId');
      const status = createCustomerProfile(accounts, subscriptions, userId, profileId);
      // Called whatever status came back, unlike in saved.
      state.changed();
      return { data: { status } };
    },
    [Type.ActiveSessions]: ({ userId }) => {
      // A session without a device contributes nothing to the list.
      const devices = access.sessions.ofUser(userId).flatMap(({ device }) => device ?? []);
      // Keyed by id, so a device with several sessions gets one row: two sessions on the same id
      // show once, under the name from the later one in the list.
      const names = new Map(devices.map(({ id, name }) => [id, name]));
      const deviceList = [...names].map(([id, name]) => ({
        customerNumber: userId,
        userDeviceId: id,
        userDeviceName: name,
      }));
      return { data: { deviceList } };
    },
    [Type.RemoveDevice]: ({ userId }, data) => {
      // The code is checked before any session is touched. A right code isn't enough: it must also
      // have been sent to this user.
      const code = access.codes.check('request', data['otpId'], data['pinNumber']);
      if (!code.right || code.userId !== userId) {
        return { responseStatus: 0, rejectReason: 'Wrong code', data: { status: 0 } };
      }
      const isEnded = access.sessions.endDevice(userId, new Fields(data).text('userDeviceId'));
      // If no session was ended for that device, the customer gets the not-found refusal together
      // with status 0.
      return isEnded ? { data: { status: 1 } } : { ...answerOf(notFound()), data: { status: 0 } };
    },
    [Type.GenerateOTP]: ({ userId }) => {
      // The code is sent for the purpose 'request', the same one that RemoveDevice checks, so the
      // two strings must stay alike.
      const user = access.users.byId(userId);
      return user ? { data: { otpId: access.codes.send('request', user) } } : WRONG_PARAMETERS;
    },
  };
};
