import { Subscription, skip } from 'rxjs';
import { strategyLineName } from '../../market-data/price-helper/strategy-names';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { coveredCallStrike, optionStrategyOf } from './option-strategy';
import { WealthValuation } from './wealth-valuation';

/** One position of one portfolio in one instrument. */
export class HoldingEntity extends WealthValuation {
  #wait?: Subscription;

  /** Takes up what hangs on the instrument, as soon as its reference data is there. */
  override caclulateDependantValues(_values?: object): void {
    this.exchangeCode = this.exchange;
    this.symbolCode = this.symbol;
    this.calcOptionProperties();
    const { stockObject: stock } = this;
    if (!stock) return;
    if (stock.isMetaLoaded) this.deriveFromStock(stock);
    else this.#wait ??= this.waitForStock(stock);
  }

  calcOptionProperties(): void {
    this.optionStrategyType = optionStrategyOf(this);
  }

  /** The first notice only says that nothing has been loaded yet; a later one without stock, that nothing will be. */
  private waitForStock(stock: StockEntity): Subscription {
    return stock.metaDataLoadedObserver.pipe(skip(1)).subscribe(loaded => {
      this.isDelisted = !loaded;
      if (loaded) this.deriveFromStock(loaded);
      this.wake();
    });
  }

  private deriveFromStock(stock: StockEntity): void {
    this.#wait?.unsubscribe();
    this.#wait = undefined;
    this.isDelisted = false;
    this.assetClass = stock.assetClass;
    this.displaySymbol = this.describe(stock);
    this.calculateWealthValues();
  }

  /** The row of a whole covered call holds the shares, which know no strike. */
  private describe(stock: StockEntity): string {
    const { dispCode, optionSymbolGroupDescription, formattedStrikePrice } = stock;
    const strike = this.isCoveredCallMaster ? coveredCallStrike(this.uniqueStrategyID) : undefined;
    return strategyLineName(this, {
      dispCode,
      optionSymbolGroupDescription,
      formattedStrikePrice: strike ?? formattedStrikePrice,
    });
  }
}
