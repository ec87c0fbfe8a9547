import { DepthRow } from '@protocol/price/depth-frame';
import { UserSettings } from '@app/config/user-settings';
import { formatNumber, formatQtyValue } from '@app/core/formatting/number-text';
import { BaseEntity } from '../quotes/base-entity';
import { StockEntity } from '../quotes/stock-entity';
import { UNSET_DECIMAL_PLACES } from '../quotes/unset-values';

const { defaultDecimalPlaces, defaultNumberInitializer } = UserSettings.marketData;
const NOTHING: number = defaultNumberInitializer.minusOneInitializer;

/** Screens tell a row without data by its price. */
const emptyRow = {
  depthValueRaw: NOTHING,
  depthQtyRaw: NOTHING,
  /** Number of orders. */
  depthSplit: NOTHING,
  mmId: '',
  /** What stands on this side from the best row down to this one. */
  depthAccumulatedVolume: 0,
  /** Width of the bar behind the quantity. */
  cssPercentage: 0,
  isBidOfferUpdatedFromL1: false,
};

/** One side of one row of a book, updated in place. */
export class DepthRowEntity extends BaseEntity implements DepthRow {
  /** From 1. */
  depthID = 0;
  depthValueRaw = emptyRow.depthValueRaw;
  depthQtyRaw = emptyRow.depthQtyRaw;
  depthSplit = emptyRow.depthSplit;
  mmId = emptyRow.mmId;
  depthAccumulatedVolume = emptyRow.depthAccumulatedVolume;
  cssPercentage = emptyRow.cssPercentage;
  /** The row shows the best bid or offer of the quote. */
  isBidOfferUpdatedFromL1 = emptyRow.isBidOfferUpdatedFromL1;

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
    return formatNumber(
      this.depthValueRaw,
      decimalPlaces === UNSET_DECIMAL_PLACES ? defaultDecimalPlaces : decimalPlaces,
    );
  }

  /** Coins are traded in small parts, shares as a whole. */
  get depthQtyDisplay(): string {
    return this.depthQtyRaw === NOTHING ? '' : formatQtyValue(this.depthQtyRaw);
  }

  /** Takes over a row as it was received; what it leaves out is empty. */
  override setValues(row: object): void {
    super.setValues({ ...emptyRow, ...row });
  }

  reset(): void {
    this.setValues(emptyRow);
  }
}
