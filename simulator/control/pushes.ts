/*
 * Holds one function for each kind of push that a command can ask for. They share one signature,
 * so a caller picks one by its key and hands over environment, user and the optional text and
 * type; those without use for an argument leave it alone. Defaults fill in what the command omits.
 * Most build a payload and send it through `trade.push`, directly or by way of `announce`, while
 * `alert` leaves the sending to the price service.
 */
import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import { AlertTypeCode } from '@protocol/codes/alerts';
import {
  AdminServiceResponseTypes,
  InquiryResponseTypes,
  TradeAuthResponseTypes,
} from '@protocol/trade/response-types';
import { announce } from '../trade-server/announce';
import { campaignRecord, institutionalData, isOfProducts } from '../trade-server/administration/institution';
import type { LiveEnvironment } from '../world';
import { CommandError } from './body';

const TWO_FACTOR_STATUS = 1001;

type PushKind = (environment: LiveEnvironment, userId: string, text?: string, type?: string) => void;

/** Unasked messages by the kind that the command names. */
export const pushes: Readonly<Record<string, PushKind>> = {
  message: (environment, userId, text = 'The exchange closes early today.') => {
    announce(environment, environment.trade.push, userId, { subject: 'Notice', text, isUrgent: true });
  },
  marginCall: (environment, userId, text = 'Your margin is too low. Please pay in or sell.') => {
    const { accounts, trade } = environment;
    // A user without a customer record counts as one with no accounts, so the push goes out all
    // the same.
    const buyingPowerList = accounts.summaries(accounts.customer(userId)?.securityAccounts ?? []);
    trade.push(userId, Group.Inquiry, InquiryResponseTypes.BuyingPower, {}, { buyingPowerList });
    announce(environment, trade.push, userId, { subject: 'Margin call', text, isUrgent: true });
  },
  /** The client shows notices after the login only, so one of new products is told again then. */
  campaign: ({ backOffice, trade }, userId, text = 'Market depth is new in the workstation.', kind = '3') => {
    const type = Number(kind);
    // Kept on the user's file, where the next campaign of products replaces it; other types are
    // pushed without touching what is kept.
    if (isOfProducts(type)) backOffice.files.of(userId).productCampaign = { text, type };
    // Spreading makes a new object, so the shared `institutionalData` keeps its own campaign
    // records.
    const data = { ...institutionalData, serviceCampaignRecords: [campaignRecord(text, type)] };
    trade.push(userId, Group.AdminService, AdminServiceResponseTypes.InstitutionalData, {}, data);
  },
  alert: ({ prices }, userId, _text, type = AlertTypeCode.StocksPrices) => {
    const isTold = prices.triggerAlert(userId, type as AlertTypeCode);
    // Without this the command would look successful though nothing was triggered.
    if (!isTold) throw new CommandError(`This user has no active alert of the type ${type}`);
  },
  corporateEvent: ({ backOffice, trade }, userId) => {
    const corporateActionsOneWeekRecordList = backOffice.corporateActionRecords.within(userId, 0, 8);
    const type = InquiryResponseTypes.UpcomingCorporateActionPopupEvents;
    trade.push(userId, Group.Inquiry, type, {}, { corporateActionsOneWeekRecordList });
  },
  twoFactor: ({ access, trade }, userId) => {
    const user = access.users.byId(userId);
    // The code is sent first, because the push carries the id that `send` returns. For an unknown
    // user no code is sent and `otpId` is undefined.
    const otpId = user && access.codes.send('login', user);
    const header = { responseStatus: TWO_FACTOR_STATUS };
    trade.push(userId, Group.Authentication, TradeAuthResponseTypes.TwoFactorAuthentication, header, { otpId });
  },
};
