import { DepthRow } from '@protocol/price/depth-frame';
import { UserSettings } from '@app/config/user-settings';
import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { BaseEntity } from '../quotes/base-entity';
import { StockEntity } from '../quotes/stock-entity';

const { defaultNumberInitializer } = UserSettings.marketData;
const NOTHING: number = defaultNumberInitializer.minusOneInitializer;

/** One side of one row of a book, updated in place. */
export class DepthRowEntity extends BaseEntity implements DepthRow {
  /** From 1. */
  depthID = 0;
  /** Screens tell a row without data by its price. */
  depthValueRaw = NOTHING;
  depthQtyRaw = NOTHING;
  /** Number of orders. */
  depthSplit = NOTHING;
  mmId = '';
  /** What stands on this side from the best row down to this one. */
  depthAccumulatedVolume = 0;
  /** Width of the bar behind the quantity. */
  cssPercentage = 0;
  /** The row shows the best bid or offer of the quote. */
  isBidOfferUpdatedFromL1 = false;

  readonly #findStock: () => StockEntity;

  constructor(
    /** 0 on the bid side. */
    public depthType: number,
    findStock: () => StockEntity,
  ) {
    super();
    this.#findStock = findStock;
  }

  /** Written when it is read: the decimals of a symbol may arrive after its book. */
  get depthValueDisplay(): string {
    if (this.depthValueRaw === NOTHING) return '';
    const { decimalPlaces } = this.#findStock();
    return formatPriceValue(this.depthValueRaw, decimalPlaces);
  }

  /** Coins are traded in small parts, shares as a whole. */
  get depthQtyDisplay(): string {
    return this.depthQtyRaw === NOTHING ? '' : formatQtyValue(this.depthQtyRaw);
  }

  /**
   * Takes over a row as it was received; what it leaves out is empty. Field by field, because books bring twenty rows at
   * a time and copying them as objects took most of it. The table numbers its rows.
   */
  override setValues(row: Partial<DepthRow>): void {
    this.depthValueRaw = row.depthValueRaw ?? NOTHING;
    this.depthQtyRaw = row.depthQtyRaw ?? NOTHING;
    this.depthSplit = row.depthSplit ?? NOTHING;
    this.mmId = row.mmId ?? '';
    this.depthAccumulatedVolume = 0;
    this.cssPercentage = 0;
    this.isBidOfferUpdatedFromL1 = false;
  }

  reset(): void {
    this.setValues({});
  }
}
