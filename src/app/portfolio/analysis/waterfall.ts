import { HoldingType } from '@protocol/codes/accounts';
import { AttributionEntry } from '@app/stores/trading/portfolio/attribution';
import { sumOf } from '@app/stores/trading/money/amounts';
import { DisplayMode } from '../shares/display-mode';

/** A column that begins where the one before has ended. */
export interface WaterfallColumn {
  readonly label: string;
  /** For whoever asks what the column stands for. */
  readonly name: string;
  readonly start: number;
  readonly end: number;
  /** What it adds, or for the last one what all of them come to. */
  readonly amount: number;
}

interface Names {
  readonly total: Pick<WaterfallColumn, 'label' | 'name'>;
  readonly nameOf: (entry: AttributionEntry) => string;
}

/** What each position adds to the result, the one that moves it most first, and a last column back to 0. */
export function waterfall(
  entries: readonly AttributionEntry[],
  mode: DisplayMode,
  { total: totalNames, nameOf }: Names,
): readonly WaterfallColumn[] {
  const sorted = entries.toSorted((one, other) => Math.abs(other.profitLoss) - Math.abs(one.profitLoss));
  let total = 0;
  const columns = sorted.map(entry => {
    const amount = mode === DisplayMode.ByValue ? entry.profitLoss : entry.profitLossPer;
    const start = total;
    total = sumOf([total, amount]);
    const label = entry.displaySymbol + (entry.holdingType === HoldingType.Short ? '-S' : '');
    return { label, name: nameOf(entry), start, end: total, amount };
  });
  return [...columns, { ...totalNames, start: total, end: 0, amount: total }];
}
