import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { safeAddress } from '@app/core/navigation/addresses';
import { TOTAL_VIEW, isTotalViewEnabledExg } from '@app/config/total-view';
import { SubscriptionExchange } from '@app/stores/trading/user/customer-fields';
import { FeedLevel } from '@app/stores/trading/user/requested-levels.service';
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
  /** Its order book comes with TotalView. */
  readonly isIncluded: boolean;
  readonly wasIncluded: boolean;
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
  const isOffered = packaged.some(({ exchange }) => exchange === TOTAL_VIEW);
  const hasBooks = isOffered && levelOf(TOTAL_VIEW) === Subscribe;
  const getsBooks = isOffered && (chosen.get(TOTAL_VIEW) ?? levelOf(TOTAL_VIEW)) === Subscribe;
  const rows = packaged.map(offer => {
    const { exchange } = offer;
    const initial = levelOf(exchange);
    const isMember = isTotalViewEnabledExg(exchange);
    const wasIncluded = isMember && hasBooks && initial === LevelTwo;
    // To subscribe the package brings all order books; who has it already may lack some of them.
    const isIncluded = isMember && getsBooks && (wasIncluded || !hasBooks);
    // Without it the prices stay live where the order book goes.
    const kept = wasIncluded ? LevelOne : initial;
    const selected = isIncluded ? LevelTwo : (chosen.get(exchange) ?? kept);
    return planRow(offer, { initial, wasIncluded, kept, selected, isIncluded });
  });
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

/**
 * What must be chosen to get delayed prices alone, of all markets or of some. TotalView and the order books that it brings
 * go together, and nothing that costs money takes their place.
 */
export function delayedLevels(
  rows: readonly ExchangeSubscriptionRow[],
  isMeant: (row: ExchangeSubscriptionRow) => boolean = () => true,
): ReadonlyMap<string, FeedLevel> {
  const isOfTotalView = (row: ExchangeSubscriptionRow) => row.exchange === TOTAL_VIEW || row.wasIncluded;
  const realTime = rows.filter(row => isRealTime(row.initialSelectedType) && row.exchange !== CFD_EXCHANGE);
  const endsTotalView = realTime.some(row => isMeant(row) && isOfTotalView(row));
  const lowered = realTime.filter(row => isMeant(row) || (endsTotalView && isOfTotalView(row)));
  return new Map(lowered.map(({ exchange }) => [exchange, exchange === TOTAL_VIEW ? Unsubscribe : Delayed]));
}

export function isRealTime(level: FeedLevel): boolean {
  return level === LevelOne || level === LevelTwo || level === Subscribe;
}

/** Who has level one may raise it, and everybody may lower what he has; all else may need a signature first. */
export function lacksAgreement(row: ExchangeSubscriptionRow, isSigned: boolean): boolean {
  const { initialSelectedType, needsAgreement, selectedType } = row;
  return needsAgreement && !isSigned && initialSelectedType !== LevelOne && selectedType > initialSelectedType;
}

interface RowLevels {
  readonly initial: FeedLevel;
  /** What the customer has if he chooses nothing here. */
  readonly kept: FeedLevel;
  readonly selected: FeedLevel;
  readonly wasIncluded: boolean;
  readonly isIncluded: boolean;
}

function planRow(offer: SubscriptionExchange, levels: RowLevels): ExchangeSubscriptionRow {
  const { initial, isIncluded, kept, selected, wasIncluded } = levels;
  return {
    exchange: offer.exchange,
    initialSelectedType: initial,
    selectedType: selected,
    initialFee: wasIncluded ? 0 : getSubscriptionFee(initial, offer),
    fee: isIncluded ? 0 : getSubscriptionFee(selected, offer),
    selectedSubTypes: typeOptions(offer, kept),
    isIncluded,
    wasIncluded,
    agreementLink: safeAddress(offer.agreementLink),
    needsAgreement: !!offer.agreementRequiredRealTime && !isIncluded && isRealTime(selected),
  };
}

function getSubscriptionFee(level: FeedLevel, offer: SubscriptionExchange): number {
  const { realTimeLevelOneFee = NaN, realTimeLevelTwoFee = NaN } = offer;
  if (level === LevelOne) return realTimeLevelOneFee;
  return level === LevelTwo || level === Subscribe ? realTimeLevelTwoFee : 0;
}

function typeOptions({ exchange, levelOfFeedSupported = 0 }: SubscriptionExchange, kept: FeedLevel) {
  if (exchange === TOTAL_VIEW) return packageTypes;
  const offered = isTotalViewEnabledExg(exchange)
    ? usExchangesTotalViewSubscriptionTypes
    : subscriptionTypes.slice(exchange === CFD_EXCHANGE ? LevelOne : Delayed, levelOfFeedSupported + 1);
  return offered.includes(kept) || kept === Delayed ? offered : [kept, ...offered];
}
