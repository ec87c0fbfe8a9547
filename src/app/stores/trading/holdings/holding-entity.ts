/*
 * Joins what a record tells of a position with its instrument's reference data and live prices.
 * New values first settle expiry and option strategy; name, asset class and wealth values follow
 * at once if the reference data are loaded, otherwise a single subscription waits for them. The
 * plain getters reckon with the stock's present price whenever asked, while the calc methods store
 * results that stay until the next derivation. In managed portfolios, listed positions use the
 * plain getters and the others the rule of their kind.
 */
import { Subscription, skip } from 'rxjs';
import { OptionType, hasTwoLegs } from '@protocol/codes/options';
import { NamedStock, strategyLineName } from '../../market-data/price-helper/strategy-names';
import { StockEntity, contractExpiry } from '../../market-data/quotes/stock-entity';
import { convertAmount, percentageOf, sumOf } from '../money/amounts';
import { coveringContract, lastDayOf, optionStrategyOf } from './option-strategy';
import { HoldingFields } from './holding-fields';
import { closeValueOf, costValueOf, currentPriceOf, gainLossOf, marketValueOf } from './holding-valuation';
import { WealthKind, wealthKind, wealthRules } from './wealth-valuation';

/** One position of one portfolio in one instrument. */
export class HoldingEntity extends HoldingFields {
  /**
   * Set only while reference data are awaited; deriveFromStock ends it.
   */
  #wait?: Subscription;

  getMarketValue(rate?: number, priceFactor?: number): number {
    return marketValueOf(this, rate, priceFactor);
  }

  getMarketValueByCloseValue(rate?: number, priceFactor?: number): number {
    return closeValueOf(this, rate, priceFactor);
  }

  getGainLoss(rate?: number, priceFactor?: number): number {
    return gainLossOf(this, rate, priceFactor);
  }

  /**
   * Rate 1 is enough, as any other would scale gain and cost alike.
   */
  getGainLossPercentage(priceFactor?: number): number {
    return percentageOf(this.getGainLoss(1, priceFactor), this.getCostValue(1, priceFactor));
  }

  /**
   * Arguments left out are passed on as undefined, for which costValueOf puts in the holding's own
   * price factor and stock.
   */
  getCostValue(rate?: number, priceFactor?: number, stock?: StockEntity): number {
    return costValueOf(this, rate, priceFactor, stock);
  }

  getCurrentPrice(): number {
    return currentPriceOf(this);
  }

  /** Shares that stand behind written calls: they can't be sold. */
  getTotalCoveredCallHoldingQty(): number {
    return this.totalCoveredCallHoldingQty || 0;
  }

  getWealthMarketValue(rate?: number, priceFactor?: number): number {
    if (this.isListed) return this.getMarketValue(rate, priceFactor);
    // The rules reckon in the holding's currency, so the rate alone is applied and `priceFactor`
    // goes unused.
    return convertAmount(wealthRules[this.wealthKind].marketValue(this), rate);
  }

  getWealthCostValue(rate?: number, priceFactor?: number): number {
    return this.isListed ? this.getCostValue(rate, priceFactor) : convertAmount(this.wealthCostValue, rate);
  }

  /** Of a bond in per cent of the face value, which no rate changes. */
  getWealthAvgCost(rate?: number, priceFactor?: number): number {
    if (this.isListed) return this.getCostValue(rate, priceFactor);
    return this.wealthKind === 'bond' ? this.wealthAvgCost : convertAmount(this.wealthAvgCost, rate);
  }

  getWealthUnPL(rate?: number, priceFactor?: number): number {
    if (this.isListed) return this.getGainLoss(rate, priceFactor);
    return convertAmount(wealthRules[this.wealthKind].gain(this), rate);
  }

  getWealthUnPLPercentage(rate?: number, priceFactor?: number): number {
    return percentageOf(this.getWealthUnPL(rate, priceFactor), this.getWealthCostValue(rate, priceFactor));
  }

  getAccruedInterest(rate?: number, _priceFactor?: number): number {
    return convertAmount(this.accruedInterest, rate);
  }

  calcWealthAvgCost(): void {
    this.wealthAvgCost = wealthRules[this.wealthKind].averageCost(this);
  }

  calcWealthMarketValue(): void {
    this.wealthMarketValue = wealthRules[this.wealthKind].marketValue(this);
  }

  calcWealthUnPL(): void {
    this.wealthUnPL = wealthRules[this.wealthKind].gain(this);
  }

  /**
   * Dividends count here but not in wealthUnPL. The base is what the kind's rule takes as paid in,
   * for a fund the investment before redemptions.
   */
  calcWealthTotalReturn(): void {
    const { gain, paidIn } = wealthRules[this.wealthKind];
    this.wealthTotalReturn = percentageOf(gain(this) + this.cashDividends, paidIn(this));
  }

  calcWealthRedeemedAmount(): void {
    this.wealthRedeemedAmount = this.redeemedAmount;
  }

  /**
   * Reads the stored market value, so calcWealthMarketValue has to run first.
   */
  calcWealthValueOfPosition(): void {
    this.wealthValueOfPosition = sumOf([this.wealthMarketValue, this.accruedInterest]);
  }

  /** Only for funds and strategies does the back end name it. */
  calcWealthQuantity(): void {
    // A quantity of 0 counts as not named and is replaced by `qty`.
    if (this.wealthKind !== 'investment' || !this.wealthQuantity) this.wealthQuantity = this.qty;
  }

  calcWealthCostValue(): void {
    this.wealthCostValue = this.getCostValue();
  }

  /** Takes up what hangs on the instrument, as soon as its reference data is there. */
  override caclulateDependantValues(_values?: object): void {
    this.exchangeCode = this.exchange;
    this.symbolCode = this.symbol;
    this.expireDate = lastDayOf(this);
    // Must precede deriveFromStock, whose naming asks for the strategy.
    this.calcOptionProperties();
    const { stockObject: stock } = this;
    // Without an instrument, the name and the wealth fields stay as they were.
    if (!stock) return;
    if (stock.isMetaLoaded) {
      this.deriveFromStock(stock);
      return;
    }
    // `??=` keeps a second record from subscribing again while the first wait is still open.
    this.#wait ??= this.waitForStock(stock);
    // The wait skips the state found on subscribing, so an instrument already known to be missing
    // is caught here. The subscription stays open, as reference data may still come.
    if (stock.isUnknown) this.nameUnknown();
    this.calculateWealthValues(); // by what the record tells
  }

  calcOptionProperties(): void {
    this.optionStrategyType = optionStrategyOf(this);
  }

  /** The first notice only says how it stands; a later one without stock, that nothing will be loaded. */
  private waitForStock(stock: StockEntity): Subscription {
    // Without skip(1), a stock that merely isn't loaded yet would be marked as delisted right on
    // subscribing.
    return stock.metaDataLoadedObserver.pipe(skip(1)).subscribe(loaded => {
      if (loaded) this.deriveFromStock(loaded);
      else this.nameUnknown();
      this.wake();
    });
  }

  private deriveFromStock(stock: StockEntity): void {
    // No wait is open when the stock was loaded before the record came, hence the `?.`.
    this.#wait?.unsubscribe();
    this.#wait = undefined;
    this.isDelisted = false;
    this.assetClass = stock.assetClass;
    this.displaySymbol = this.describe(stock);
    this.calculateWealthValues();
  }

  private nameUnknown(): void {
    this.isDelisted = true;
    this.displaySymbol = this.symbol;
  }

  /** Contracts that are held together are told apart. */
  private describe(stock: StockEntity): string {
    const name = strategyLineName(this, this.isCoveredCallMaster ? this.coveredShares(stock) : stock);
    if (!hasTwoLegs(this.optionStrategyType)) return name;
    // A call with the formatted strike "105" gets " · 105 C" after its name. Number() is there
    // because === never matches text with a number.
    return `${name} · ${stock.formattedStrikePrice} ${stock.optionType === Number(OptionType.Call) ? 'C' : 'P'}`;
  }

  /** The row of a whole covered call holds the shares, which know neither strike nor expiry. */
  private coveredShares({ dispCode, optionSymbolGroupDescription, formattedStrikePrice }: StockEntity): NamedStock {
    const contract = coveringContract(this.uniqueStrategyID);
    // When the ID yields no contract, the shares' own fields have to do.
    if (!contract) return { dispCode, optionSymbolGroupDescription, formattedStrikePrice };
    // For shares shown as ACME, the ID `ACME\25G18\105_COVERED_CALL` gives the series "ACME 18 Jul
    // 2025" and the strike 105.
    const series = `${dispCode} ${contractExpiry(contract.expiry)}`;
    return { dispCode, optionSymbolGroupDescription: series, formattedStrikePrice: contract.strike };
  }

  /** The later ones build on the earlier ones. */
  private calculateWealthValues(): void {
    this.calcWealthAvgCost();
    this.calcWealthMarketValue();
    this.calcWealthUnPL();
    this.calcWealthTotalReturn();
    this.calcWealthRedeemedAmount();
    this.calcWealthValueOfPosition();
    this.calcWealthQuantity();
    this.calcWealthCostValue();
  }

  private get isListed(): boolean {
    return this.wealthKind === 'listed';
  }

  private get wealthKind(): WealthKind {
    return wealthKind(this);
  }
}
