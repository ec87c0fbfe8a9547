import { InvestmentKind, StoreWatchlistTypes } from '@app/constants/investment-store';
import { pagesOfKinds } from '@app/stores/trading/rules/store-pages';

const typesOfKinds: Readonly<Record<InvestmentKind, StoreWatchlistTypes>> = {
  [InvestmentKind.ETF]: StoreWatchlistTypes.exchangeTradedFunds,
  [InvestmentKind.STRATEGY]: StoreWatchlistTypes.investmentStrategy,
  [InvestmentKind.FUNDS]: StoreWatchlistTypes.mutualFunds,
  [InvestmentKind.FIXED_INCOME]: StoreWatchlistTypes.fixedIncome,
};

/** A list of the store: that of one kind of products, or of all. */
export interface ProductList {
  readonly type: StoreWatchlistTypes;
  readonly kind?: InvestmentKind;
}

/** The list that a page shows. */
export function listOfView(view: string | undefined): ProductList {
  const kind = pagesOfKinds.find(([, page]) => page === view)?.[0];
  return kind ? { type: typesOfKinds[kind], kind } : { type: StoreWatchlistTypes.watchlist };
}
