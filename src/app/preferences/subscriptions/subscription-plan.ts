import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { safeAddress } from '@app/core/navigation/addresses';
import { TOTAL_VIEW, isTotalViewEnabledExg } from '@app/config/total-view';
import { SubscriptionExchange } from '@app/stores/trading/user/customer-fields';
import { FeedLevel, NO_LEVEL } from '@app/stores/trading/user/requested-levels.service';
import { sumOf } from '@app/stores/trading/money/amounts';

const { Delayed, LevelOne, LevelTwo, Subscribe, Unsubscribe } = PriceSubscriptionLevels;
/** Its prices are made for the customer, so there are no late ones. */
const CFD_EXCHANGE = 'STCFD';

const subscriptionTypes: readonly FeedLevel[] = [Delayed, LevelOne, LevelTwo];
const usExchangesTotalViewSubscriptionTypes: readonly FeedLevel[] = [Delayed, LevelOne];
const packageTypes: readonly FeedLevel[] = [Unsubscribe, Subscribe];

/** A market of the customer's package: what he has, and what he has chosen. */
export interface ExchangeSubscriptionRow {
  readonly exchange: string;
  readonly initialSelectedType: FeedLevel;
  readonly selectedType: FeedLevel;
  /** Monthly; NaN where the brokerage names none. */
  readonly initialFee: number;
  readonly fee: number;
  readonly selectedSubTypes: readonly FeedLevel[];
  /** TotalView brings it along. */
  readonly isIncluded: boolean;
  /** The exchange wants a signature for the chosen level. */
  readonly needsAgreement: boolean;
  /** Where it is signed, if not here. */
  readonly agreementLink: string | null;
}

/** Everything that is shown, confirmed and sent comes from here, so that it can't differ. */
export interface SubscriptionPlan {
  readonly rows: readonly ExchangeSubscriptionRow[];
  readonly changes: readonly ExchangeSubscriptionRow[];
  readonly originalPackageFee: number;
  readonly packageFee: number;
}

type LevelOf = (exchange: string) => FeedLevel;

export function planSubscriptions(
  packaged: readonly SubscriptionExchange[],
  levelOf: LevelOf,
  chosen: ReadonlyMap<string, FeedLevel>,
): SubscriptionPlan {
  const hasTotalView = packaged.some(({ exchange }) => exchange === TOTAL_VIEW);
  const totalView = hasTotalView ? (chosen.get(TOTAL_VIEW) ?? levelOf(TOTAL_VIEW)) : undefined;
  const selectedTypeOf = (exchange: string): FeedLevel => {
    const isMember = isTotalViewEnabledExg(exchange);
    if (isMember && totalView === Subscribe) return LevelTwo;
    const initial = levelOf(exchange);
    // Its exchanges cost nothing beside the package, nor after it, unless the customer chooses more.
    return chosen.get(exchange) ?? (isMember && hasTotalView && initial === LevelTwo ? Delayed : initial);
  };
  const rows = packaged.map(offer => planRow(offer, levelOf(offer.exchange), selectedTypeOf(offer.exchange)));
  return {
    rows,
    changes: rows.filter(({ initialSelectedType, selectedType }) => selectedType !== initialSelectedType),
    originalPackageFee: sumOfFees(rows.map(({ initialFee }) => initialFee)),
    packageFee: sumOfFees(rows.map(({ fee }) => fee)),
  };
}

/** Nobody knows the sum where one of them is missing, which is no number. */
export function sumOfFees(fees: readonly number[]): number {
  return fees.some(Number.isNaN) ? NaN : sumOf(fees);
}

/** What must be chosen to get delayed prices alone. */
export function delayedLevels(rows: readonly ExchangeSubscriptionRow[]): ReadonlyMap<string, FeedLevel> {
  const realTime = rows.filter(row => isRealTime(row.initialSelectedType) && row.exchange !== CFD_EXCHANGE);
  return new Map(realTime.map(({ exchange }) => [exchange, exchange === TOTAL_VIEW ? Unsubscribe : Delayed]));
}

export function isRealTime(level: FeedLevel): boolean {
  return level === LevelOne || level === LevelTwo || level === Subscribe;
}

/** Who has level one may raise it, and everybody may lower what he has; all else may need a signature first. */
export function lacksAgreement(row: ExchangeSubscriptionRow, isSigned: boolean): boolean {
  const { initialSelectedType, needsAgreement, selectedType } = row;
  return needsAgreement && !isSigned && initialSelectedType !== LevelOne && selectedType > initialSelectedType;
}

function planRow(
  offer: SubscriptionExchange,
  initialSelectedType: FeedLevel,
  selectedType: FeedLevel,
): ExchangeSubscriptionRow {
  const { agreementRequiredRealTime, exchange } = offer;
  const isIncluded = isTotalViewEnabledExg(exchange) && selectedType === LevelTwo;
  return {
    exchange,
    initialSelectedType,
    selectedType,
    initialFee: getSubscriptionFee(initialSelectedType, offer),
    fee: getSubscriptionFee(selectedType, offer),
    selectedSubTypes: isIncluded ? [selectedType] : typeOptions(offer, initialSelectedType),
    isIncluded,
    agreementLink: safeAddress(offer.agreementLink),
    needsAgreement: !!agreementRequiredRealTime && !isIncluded && isRealTime(selectedType),
  };
}

function getSubscriptionFee(level: FeedLevel, offer: SubscriptionExchange): number {
  const { exchange, realTimeLevelOneFee = NaN, realTimeLevelTwoFee = NaN } = offer;
  if (level === LevelOne) return realTimeLevelOneFee;
  const isPaid = level === Subscribe || (level === LevelTwo && !isTotalViewEnabledExg(exchange));
  return isPaid ? realTimeLevelTwoFee : 0;
}

function typeOptions({ exchange, levelOfFeedSupported = 0 }: SubscriptionExchange, initial: FeedLevel) {
  if (exchange === TOTAL_VIEW) return packageTypes;
  const offered = isTotalViewEnabledExg(exchange)
    ? usExchangesTotalViewSubscriptionTypes
    : subscriptionTypes.slice(exchange === CFD_EXCHANGE ? LevelOne : Delayed, levelOfFeedSupported + 1);
  return initial === NO_LEVEL ? [NO_LEVEL, ...offered] : offered;
}
