import { TradeMetaGroups } from '@protocol/trade/groups';
import { tradeMessages } from '@protocol/trade/request-messages';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { pick } from './request-populater/order-parts';
import { TradeRequestValues, valueFields } from './request-values';
import { TradeRequestModel } from './trade-request-model';

type Values = Readonly<Record<string, unknown>>;

const fieldsOf: Readonly<Partial<Record<TradeRequests, readonly string[]>>> = valueFields;

/** Whether the password of a request travels as a hash. */
const passwordHashed: Readonly<Partial<Record<TradeRequests, number>>> = {
  [TradeRequests.Authentication]: 1,
  [TradeRequests.AuthenticationLegacy]: 0,
  [TradeRequests.VerifyTradingPassword]: 1,
  [TradeRequests.VerifyTradingPasswordLegacy]: 0,
};

/** What the back end wants in these requests, whatever the customer has chosen. */
const fixedValues: Readonly<Partial<Record<TradeRequests, Values>>> = {
  [TradeRequests.Deposit]: { depositFixed1: 0, depositFixed2: '', depositFixed3: '' },
  [TradeRequests.Withdraw]: { withdrawFixed1: 1, withdrawFixed2: '' },
};

/** The message of any request but an order, from the values that its caller gave. */
export function requestModel(type: TradeRequests, values: readonly unknown[]): TradeRequestModel {
  const { userId, institutionId, securityAccountList, ...fields } = namedValues(type, values);
  const { group: messageGroup, type: messageType } = tradeMessages[type] ?? {};
  return {
    isPasswordHashed: passwordHashed[type],
    ...fields,
    securityAccountList: typeof securityAccountList === 'string' ? [securityAccountList] : securityAccountList,
    bodyUserId: userId as string | undefined,
    bodyInstitutionId: institutionId as string | undefined,
    messageGroup,
    messageType,
    isAuthRequest: messageGroup === TradeMetaGroups.Authentication,
  };
}

function namedValues(type: TradeRequests, values: readonly unknown[]): Values {
  switch (type) {
    case TradeRequests.InitialMargin:
      return initialMargin(...(values as TradeRequestValues<TradeRequests.InitialMargin>));
    case TradeRequests.JwtWsConnection:
      return { jwtToken: UserState.getInstance().accessToken ?? undefined };
    default: {
      const names = fieldsOf[type];
      if (names) return Object.fromEntries(names.map((name, place) => [name, values[place]]));
      const [record, tradingPassword] = values as [Values?, string?];
      return { ...fixedValues[type], ...record, ...(tradingPassword ? { tradingPassword } : {}) };
    }
  }
}

function initialMargin(...[order, instrumentKind]: TradeRequestValues<TradeRequests.InitialMargin>): Values {
  return {
    ...pick(order, 'securityAccountNumber', 'exchangeCode', 'symbolCode', 'side'),
    ...pick(order, 'orderQuantity', 'orderPrice', 'orderType'),
    instrumentKind,
  };
}
