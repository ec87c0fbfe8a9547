import { StoreProfileType } from '@protocol/codes/instruments';
import { RecurringPaymentInstrument } from '@protocol/codes/cash';
import { InvestmentKind } from '@app/constants/investment-store';
import { StoreCategoryConfig } from '@app/core/configuration/app-config';
import { InstitutionAssetClass } from '../user/institutional-data';

type ProductCodes = Pick<InstitutionAssetClass, 'tcl1' | 'tcl2' | 'tcl3'>;

/** What an institution sells in its investment store: which codes mark a kind, and which of them it shows. */
export interface StoreOffer {
  readonly kinds: readonly StoreCategoryConfig[];
  readonly assetClasses: readonly InstitutionAssetClass[];
}

/** Ordered as the letters of the display level. */
const levelKinds = [InvestmentKind.ETF, InvestmentKind.STRATEGY, InvestmentKind.FUNDS] as const;

const levelLetters: Readonly<Record<(typeof levelKinds)[number], string>> = {
  [InvestmentKind.ETF]: 'E',
  [InvestmentKind.STRATEGY]: 'S',
  [InvestmentKind.FUNDS]: 'F',
};

const codeOrder = [InvestmentKind.ETF, InvestmentKind.FUNDS, InvestmentKind.STRATEGY] as const;

/** 0: the institution doesn't show the kind; 1: it is bought by telephone; above: on a ticket. */
export function kindVisibility(offer: StoreOffer, kind: InvestmentKind | string | undefined): number {
  const definition = definitionOf(offer, kind);
  const classes = offer.assetClasses.filter(assetClass => definition && isOfKind(assetClass, definition));
  return Math.max(0, ...classes.map(({ visibility = 0 }) => visibility));
}

export function productVisibility(offer: StoreOffer, product: ProductCodes): number {
  return kindVisibility(offer, offer.kinds.find(definition => isOfKind(product, definition))?.category);
}

/** One letter for each kind on offer, "O" for one that is not: "ESF", "OOF". */
export function displayLevel(offer: StoreOffer): string {
  return levelKinds.map(kind => (isOffered(offer, kind) ? levelLetters[kind] : 'O')).join('');
}

/** The codes that mark the products on offer. */
export function offeredCodes(offer: StoreOffer): readonly number[] {
  const kinds = codeOrder.filter(kind => isOffered(offer, kind));
  return kinds.flatMap(kind => definitionOf(offer, kind)?.tclValue ?? []);
}

/** How a standing order for the product is booked; undefined where there is none. */
export function recurringPaymentKind(tcl1: number, tcl2: number): RecurringPaymentInstrument | undefined {
  const isInvestment =
    tcl1 === Number(StoreProfileType.mutualFunds) || tcl2 === Number(StoreProfileType.investmentStrategy);
  return isInvestment ? RecurringPaymentInstrument.MUTUAL_FUNDS : undefined;
}

/** What a screen holds of a managed product or a bond. */
export interface RatedProduct {
  readonly riskClass?: number | string | undefined;
  readonly risk?: number | string | undefined;
}

/** 1 low to 5 high; undefined where nobody has told it. */
export function riskOf({ riskClass, risk }: RatedProduct): number | undefined {
  return [riskClass, risk].map(Number).find(level => level > 0);
}

/** Others are sold to him only after a warning, as is what nobody has rated, and all while he has no class of risk yet. */
export function fitsRisk(customerClass: number | undefined, product: RatedProduct): boolean {
  return (riskOf(product) ?? Infinity) <= (customerClass ?? 0);
}

/** A kind whose classes are all hidden is not on offer. */
function isOffered(offer: StoreOffer, kind: InvestmentKind): boolean {
  const definition = definitionOf(offer, kind);
  return !!definition && offer.assetClasses.some(entry => entry.visibility !== 0 && isOfKind(entry, definition));
}

function definitionOf(
  { kinds }: StoreOffer,
  kind: InvestmentKind | string | undefined,
): StoreCategoryConfig | undefined {
  return kinds.findLast(({ category }) => category === kind);
}

function isOfKind(codes: ProductCodes, { validateTCL, tclValue }: StoreCategoryConfig): boolean {
  return Number(codes[validateTCL]) === Number(tclValue);
}
