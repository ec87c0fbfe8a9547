/*
 * Prepares attribution entries for a waterfall chart by sorting them and giving each a label, a
 * name from the caller and the amount that suits the mode.
 */
import { HoldingType } from '@protocol/codes/accounts';
import { AttributionEntry } from '@app/stores/trading/portfolio/attribution';
import { WaterfallStep } from '@app/widget-framework/charts/waterfall';
import { DisplayMode } from '../shares/display-mode';

/** What each position adds to the result, the one that moves it most first. */
export function attributionSteps(
  entries: readonly AttributionEntry[],
  mode: DisplayMode,
  nameOf: (entry: AttributionEntry) => string,
): readonly WaterfallStep[] {
  // Sorted by money without its sign, in percentage mode too, so changing the mode keeps the
  // order: 50, -200 and 120 become -200, 120, 50. The caller's array stays untouched.
  return entries
    .toSorted((one, other) => Math.abs(other.profitLoss) - Math.abs(one.profitLoss))
    .map(entry => ({
      label: entry.displaySymbol + (entry.holdingType === HoldingType.Short ? '-S' : ''),
      name: nameOf(entry),
      amount: mode === DisplayMode.ByValue ? entry.profitLoss : entry.profitLossPer,
    }));
}
