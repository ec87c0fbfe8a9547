import { ExchangeAgreementStatus } from '@protocol/codes/accounts';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { AgreementStatusRecord } from '@protocol/trade/user-record';
import { TOTAL_VIEW, isTotalViewEnabledExg } from '@app/config/total-view';
import { SubscriptionExchange } from '@app/stores/trading/user/customer-fields';

export interface UserMarkets {
  /** Codes of the user's exchanges. */
  readonly exchangeList: readonly string[];
  readonly levelOf: (exchangeCode: string) => PriceSubscriptionLevels;
}

/** The exchanges whose prices the user receives at once although he has not signed their agreement. */
export function findExchangesToSign(
  agreements: readonly AgreementStatusRecord[],
  packaged: readonly SubscriptionExchange[],
  { exchangeList, levelOf }: UserMarkets,
): string[] {
  const unsigned = agreements
    .filter(({ status }) => status === Number(ExchangeAgreementStatus.NotSigned))
    .map(({ exchange }) => exchange);
  const isAsked = (code: string) =>
    levelOf(code) !== PriceSubscriptionLevels.Delayed &&
    packaged.some(({ exchange, agreementRequiredRealTime }) => exchange === code && agreementRequiredRealTime);
  const codes = unsigned.filter(code => code !== TOTAL_VIEW && isAsked(code));
  const hasTotalView = exchangeList.some(
    code => isTotalViewEnabledExg(code) && levelOf(code) === PriceSubscriptionLevels.LevelTwo,
  );
  return unsigned.includes(TOTAL_VIEW) && hasTotalView ? [...codes, TOTAL_VIEW] : codes;
}
