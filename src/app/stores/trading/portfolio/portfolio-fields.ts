import { AllOption } from '@app/constants/filters';
import { AllocationEntry, allocationChoices } from './allocation';
import { AttributionEntry } from './attribution';

/** What the portfolio screens share, with its start values. */
export function portfolioFields() {
  return {
    selectedPortfolioInFilter: AllOption.All as string,
    selectedCurrencyInFilter: '',
    /** What the customer has chosen above the page's list, for when he comes back to it. */
    chosenAboveList: {} as Readonly<Record<string, string | number>>,
    /** The one that the customer has chosen last among his managed products. */
    managedPortfolioInFilter: '',
    /** A number of decimals, or a choice of where they come from. */
    selectedDecimalPlacesInFilter: '' as number | string,
    allocationSelectionList: allocationChoices([], []),
    sectorAllocationList: [] as readonly AllocationEntry[],
    /** Screens sort both lists in place. */
    portfolioAttributionArray: [] as AttributionEntry[],
    advPortfolioAttributionArray: [] as AttributionEntry[],
    // Of the portfolio and in the currency of the filter
    totalCostValue: 0,
    totalMarketValue: 0,
    totalProfitLoss: 0,
    totalProfitLossPercentage: 0,
  };
}
