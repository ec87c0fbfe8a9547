import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import type { TradeRecord } from '../accounts/accounts';
import { institutionalData } from '../trade-server/administration/institution';
import type { LiveEnvironment } from '../world';

const TWO_FACTOR_REQUEST = 112;
const TWO_FACTOR_STATUS = 1001;
const INSTITUTIONAL_DATA = 117;
const ADMINISTRATOR_MESSAGE = 150;

type PushKind = (environment: LiveEnvironment, userId: string, text?: string) => void;

/** Unasked messages by the kind that the command names. */
export const pushes: Readonly<Record<string, PushKind>> = {
  message: ({ trade }, userId, text = 'The exchange closes early today.') =>
    trade.push(userId, Group.AdminService, ADMINISTRATOR_MESSAGE, {}, { shouldPopup: 1, responseMessage: text }),
  marginCall: ({ accounts, trade }, userId, text = 'Your margin is too low. Please pay in or sell.') => {
    const buyingPowerList = accounts.summaries(accounts.customer(userId)?.securityAccounts ?? []);
    trade.push(userId, Group.Inquiry, 153, {}, { buyingPowerList });
    trade.push(userId, Group.AdminService, ADMINISTRATOR_MESSAGE, {}, { shouldPopup: 1, responseMessage: text });
  },
  campaign: ({ trade }, userId, text = 'Bonds are new in the store.') =>
    trade.push(userId, Group.AdminService, INSTITUTIONAL_DATA, {}, { ...institutionalData, ...campaign(text) }),
  twoFactor: ({ access, trade }, userId) => {
    const user = access.users.byId(userId);
    const otpId = user && access.codes.send('login', user);
    trade.push(userId, Group.Authentication, TWO_FACTOR_REQUEST, { responseStatus: TWO_FACTOR_STATUS }, { otpId });
  },
};

function campaign(text: string): TradeRecord {
  const record = {
    requestType: 3,
    serviceCampaignId: 'C1',
    serviceCampaignTitle: 'New in the store',
    serviceCampaignMessage: text,
    serviceCampaignAgreement: 'I want to hear more about it.',
    notificationMessage: text,
  };
  return { serviceCampaignRecords: [record] };
}
