import { ClientChannelIds } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { ClientDeviceInfo } from '../device/client-device-info';
import { TradeRequestModel } from './trade-request-model';

/** Adds what every message says of its sender: client, user and session as they are at this moment. */
export function stampSender(model: TradeRequestModel, language?: string): TradeRequestModel {
  const { clientIP, institutionId, tradeDetails, username } = UserState.getInstance();
  const { channel, deviceVersionWithWrapperInfo } = ClientDeviceInfo.getInstance();
  // Without a session nothing else says whose password or code it is.
  const loginName = tradeDetails.SESN_ID ? undefined : (username ?? undefined);
  return {
    ...model,
    channelId: Number(tradeDetails['nativeCommunicationChannel']) || Number(channel) || ClientChannelIds.MobileWeb,
    clientVersion: deviceVersionWithWrapperInfo,
    sessionId: tradeDetails.SESN_ID,
    userId: tradeDetails.userId,
    language,
    clientIP: clientIP || undefined,
    // Who names himself otherwise, by his number perhaps, is not the one who logged in last.
    loginName: 'loginName' in model ? model.loginName : loginName,
    institutionId: model.institutionId ?? tradeDetails.institutionId ?? (institutionId || undefined),
  };
}
