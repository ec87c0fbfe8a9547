/*
 * Narrows a product search to the instrument types and exchanges that suit a list. Exchanges are
 * split three ways: funds by the fixed codes here, bonds by the caller's second list, and the
 * remainder for exchange traded funds.
 */
import { InstrumentTypeKey } from '@app/constants/instruments';
import { StoreWatchlistTypes } from '@app/constants/investment-store';

const fundExchanges: readonly string[] = ['CFSFUNDS'];
const { FixedIncome, Funds, TradedProducts } = InstrumentTypeKey;

interface Exchanges {
  readonly exchangeList: readonly string[];
  readonly fixedIncomeExchangeList: readonly string[];
}

/** Among what the search looks for products of a list; without an exchange there is nothing to search. */
export function searchOptions(type: StoreWatchlistTypes, { exchangeList, fixedIncomeExchangeList }: Exchanges) {
  const isFund = (code: string) => fundExchanges.includes(code);
  const isBond = (code: string) => fixedIncomeExchangeList.includes(code);
  switch (type) {
    case StoreWatchlistTypes.exchangeTradedFunds:
      return {
        relevantTCL: [TradedProducts],
        exchangeList: exchangeList.filter(code => !isFund(code) && !isBond(code)),
      };
    case StoreWatchlistTypes.mutualFunds:
      return { relevantTCL: [Funds], exchangeList: exchangeList.filter(isFund) };
    case StoreWatchlistTypes.fixedIncome:
      // Only codes that are in exchangeList too get through; the bond list selects and adds none.
      return { relevantTCL: [FixedIncome], exchangeList: exchangeList.filter(isBond) };
    case StoreWatchlistTypes.investmentStrategy:
    case StoreWatchlistTypes.watchlist:
      // Strategies and the list of all products search everywhere, with the caller's array handed
      // on uncopied.
      return { relevantTCL: [TradedProducts, Funds, FixedIncome], exchangeList };
  }
}
