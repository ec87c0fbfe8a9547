import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InvestmentKind } from '@app/constants/investment-store';

/** The page on which the investment store lists the products of a kind, in the order of menus and tabs. */
export const pagesOfKinds: readonly (readonly [InvestmentKind, ViewId])[] = [
  [InvestmentKind.ETF, WidgetTypes.StoreETFs],
  [InvestmentKind.STRATEGY, WidgetTypes.StoreStrategies],
  [InvestmentKind.FUNDS, WidgetTypes.StoreFunds],
  [InvestmentKind.FIXED_INCOME, WidgetTypes.FixedIncome],
];

/** The pages of the investment store for an institution that offers these kinds of products. */
export function storePagesFor(kinds: ReadonlySet<InvestmentKind>): readonly ViewId[] {
  const pages = pagesOfKinds.flatMap(([kind, page]) => (kinds.has(kind) ? page : []));
  const list = pages.length > 1 ? [WidgetTypes.StoreList] : [];
  return [WidgetTypes.StoreOverview, ...list, ...pages, WidgetTypes.StoreProviders, WidgetTypes.StoreFAQ];
}
