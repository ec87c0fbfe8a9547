import { BaseEntity } from './base-entity';
import { StockEntity } from './stock-entity';

/** One strike of an option chain. */
export class OptionChainRowEntity extends BaseEntity {
  constructor(
    public callObject: StockEntity,
    public putObject: StockEntity,
    /** The underlying. */
    public baseObject: StockEntity,
  ) {
    super();
  }

  /** Lists redraw the row when one of them has changed. */
  get shownEntities(): readonly StockEntity[] {
    return [this.callObject, this.putObject];
  }
}
