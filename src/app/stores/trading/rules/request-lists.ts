import { TradeMasterData } from '@protocol/codes/master-data';
import { OrderCategory } from '@protocol/codes/orders';
import { CurrencyRestrictionListType } from '@app/constants/order-tickets';

const {
  NORMAL,
  OFFLINE,
  CONDITIONAL,
  ALGO,
  DESK,
  CHILD,
  ADVANCE,
  FUTURES_ORDER,
  CFD_ORDER,
  ETF,
  FUND_ORDER,
  INVESTMENT_STRATEGY,
  FIXED_INCOME,
  CRYPTO,
  FOREX,
  US_Treasury,
} = OrderCategory;

const searched = [NORMAL, CONDITIONAL, FUTURES_ORDER, CFD_ORDER, ETF];

/** Categories of orders as requests carry them. */
export const searchedCategories = [...searched, FOREX, US_Treasury].join();
export const listedCategories = [
  ...searched,
  FUND_ORDER,
  INVESTMENT_STRATEGY,
  FIXED_INCOME,
  CRYPTO,
  FOREX,
  US_Treasury,
].join();
export const equityCategories = [NORMAL, OFFLINE, CONDITIONAL, ALGO, DESK, CHILD, ADVANCE, ETF].join();

/**
 * Where all orders are meant: asked without categories a back end may leave some out, and an order that its list doesn't
 * name counts as never arrived.
 */
export const allCategories = Object.values(OrderCategory)
  .filter(category => typeof category === 'number')
  .join();

/** Lists of master data that the cash screens ask for. */
export const masterDataLists: readonly TradeMasterData[] = [
  TradeMasterData.CountryList,
  TradeMasterData.WithdrawTypes,
  TradeMasterData.DigitalAgreementExchanges,
];
export const egyptMasterDataLists: readonly TradeMasterData[] = [...masterDataLists, TradeMasterData.BookKeeperData];

/** Where the different items carry their currency. */
export interface CurrencyItem {
  readonly currency?: string;
  readonly cashAccountCurrency?: string;
}

/** The items in a currency that the customer may use for a kind of request; all of them where nothing is restricted. */
export function withAllowedCurrency<Item extends CurrencyItem | string>(
  allowed: readonly string[] | undefined,
  items: readonly Item[],
  listType: CurrencyRestrictionListType,
): readonly Item[] {
  if (!allowed?.[0]) return items;
  return items.filter(item => allowed.includes(currencyOf(item, listType) ?? ''));
}

function currencyOf(item: CurrencyItem | string, listType: CurrencyRestrictionListType): string | undefined {
  if (typeof item === 'string') return listType === CurrencyRestrictionListType.CurrencyList ? item : undefined;
  switch (listType) {
    case CurrencyRestrictionListType.PortfolioList:
      return item.cashAccountCurrency;
    case CurrencyRestrictionListType.CashAccountList:
      return item.currency;
    default:
      return undefined;
  }
}
