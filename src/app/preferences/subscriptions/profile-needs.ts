import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { SubscriptionExchange } from '@app/stores/trading/user/customer-fields';
import { OfferedProfile } from '@app/stores/trading/user/customer-profiles';
import { AgreementNeed } from '../agreements/agreement-steps';

const { Delayed } = PriceSubscriptionLevels;

interface ProfileNeeds {
  readonly needs: readonly AgreementNeed[];
  /** Exchanges that the customer can't get here: not in his package, or with an agreement without a form. */
  readonly unavailable: readonly string[];
}

/** The prices that a profile brings. One for trading alone has none. */
export function profileLevels({ exchanges }: OfferedProfile): readonly (readonly [string, PriceSubscriptionLevels])[] {
  if (!exchanges || typeof exchanges === 'string') return [];
  return exchanges.map(({ exgCode, feedLevel }) => [exgCode, Number(feedLevel ?? Delayed)]);
}

export function findProfileNeeds(
  profile: OfferedProfile,
  packaged: readonly SubscriptionExchange[],
  isSigned: (exchange: string) => boolean,
): ProfileNeeds {
  const needs: AgreementNeed[] = [];
  const unavailable: string[] = [];
  for (const [exchange, level] of profileLevels(profile)) {
    if (isSigned(exchange)) continue;
    const offer = packaged.find(candidate => candidate.exchange === exchange);
    const isAsked = offer && (level === Delayed ? offer.agreementRequiredDelayed : offer.agreementRequiredRealTime);
    if (!offer || (isAsked && (level === Delayed || offer.agreementLink))) unavailable.push(exchange);
    else if (isAsked) needs.push({ exchange, level });
  }
  return { needs, unavailable };
}
