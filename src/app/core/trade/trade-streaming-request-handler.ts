import { Channels } from '@protocol/codes/connections';
import { writeTradeData } from '@protocol/trade/data';
import { writeTaggedRequest } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { SystemRequestTypes, TradeAuthRequestTypes } from '@protocol/trade/message-types';
import { UserState } from '@auth/user-state';
import { ClientDeviceInfo } from '../device/client-device-info';
import { ContactDetails, contactEntries } from './contact-list';
import { PackageDetails, PackageExchange, exchangeEntries, packageEntries } from './package-list';
import { TradeRequestModel } from './trade-request-model';

/** A text and the channel on which it leaves. */
export interface TradeMessageText {
  readonly channel: Channels;
  readonly data: string;
}

/** Writes the texts that travel to the trade back end. */
export class TradeStreamingRequestHandler {
  private static readonly instance = new TradeStreamingRequestHandler();

  constructor() {
    // Undefined only while the one instance is being created.
    if ((TradeStreamingRequestHandler.instance as unknown) !== undefined) {
      throw new Error('Error: Instantiation failed: Use SingletonClass.getInstance() instead of new.');
    }
  }

  static getInstance(): TradeStreamingRequestHandler {
    return this.instance;
  }

  generateTradeRequest(model: TradeRequestModel): TradeMessageText {
    return { channel: Channels.Trade, data: writeTaggedRequest(model, this.generateTradeRequestBody(model)) };
  }

  generateTradeRequestBody(model: TradeRequestModel): Record<string, unknown> {
    const { bodyUserId, bodyInstitutionId, contactList, subscriptionPackageList, legList: _legs, ...fields } = model;
    const body = { ...fields, ...NO_HEADER_FIELDS, userId: bodyUserId, institutionId: bodyInstitutionId };
    return {
      ...writeTradeData(body),
      LEG_LST: this.converLegList(model),
      PKG_LST: this.convertExchangeDetails(subscriptionPackageList),
      CNTCT_LST: this.convertContactInfo(contactList),
    };
  }

  /** Keeps a session alive. */
  generatePulseRequest(): TradeMessageText {
    const { tradeRestApiEnabled, accessToken } = UserState.getInstance();
    return this.generateTradeRequest({
      ...sessionFields(),
      messageGroup: TradeMetaGroups.System,
      messageType: SystemRequestTypes.Pulse,
      jwtToken: tradeRestApiEnabled ? (accessToken ?? undefined) : undefined,
    });
  }

  /** Resumes the session on a new socket; in the REST form the access token logs the socket in. */
  generateReconnectionRequest(): TradeMessageText {
    return this.generateTradeRequest(
      UserState.getInstance().tradeRestApiEnabled ? tokenReconnection() : sessionReconnection(),
    );
  }

  converLegList({ legList }: TradeRequestModel): readonly Record<string, unknown>[] | undefined {
    return legList?.length ? legList.map(leg => this.generateTradeRequestBody(leg)) : undefined;
  }

  convertContactInfo(contact: ContactDetails | undefined) {
    return contact && contactEntries(contact);
  }

  convertExchangeDetails(details: PackageDetails | undefined) {
    return details && packageEntries(details);
  }

  convertToExchangeObj(exchanges: readonly PackageExchange[] | undefined) {
    return exchangeEntries(exchanges);
  }
}

/** These share their names with fields of the body. */
const NO_HEADER_FIELDS = { channelId: undefined, loginName: undefined };

function sessionFields(): TradeRequestModel {
  const { clientIP, tradeDetails } = UserState.getInstance();
  return {
    channelId: ClientDeviceInfo.getInstance().channel,
    sessionId: tradeDetails.SESN_ID,
    userId: tradeDetails.userId,
    clientIP: clientIP || undefined,
  };
}

function sessionReconnection(): TradeRequestModel {
  return {
    ...sessionFields(),
    messageGroup: TradeMetaGroups.Authentication,
    messageType: TradeAuthRequestTypes.OptimizedReconnection,
    isAuthRequest: true,
  };
}

function tokenReconnection(): TradeRequestModel {
  const { accessToken, tradeDetails } = UserState.getInstance();
  const device = ClientDeviceInfo.getInstance();
  return {
    messageGroup: TradeMetaGroups.Authentication,
    messageType: TradeAuthRequestTypes.JwtWsConnection,
    userId: tradeDetails.userId,
    jwtToken: accessToken ?? undefined,
    channelId: device.channel,
    clientVersion: device.deviceVersionWithWrapperInfo,
    isAuthRequest: true,
  };
}
