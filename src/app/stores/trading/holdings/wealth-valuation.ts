import { convertAmount, percentageOf, sumOf, tidyAmount } from '../money/amounts';
import { isBond, isEtfOrEquity } from './holding-kind';
import { HoldingValuation } from './holding-valuation';

type WealthKind =
  /** ETFs and equities: worth what the market says at the moment. */
  | 'listed'
  | 'bond'
  /** Funds and strategies: worth what the back end says. */
  | 'investment';

/** The values of a position in a managed portfolio. The back end sends what they are made of, they are kept here. */
export abstract class WealthValuation extends HoldingValuation {
  getWealthMarketValue(rate?: number, priceFactor?: number): number {
    return this.isListed ? this.getMarketValue(rate, priceFactor) : convertAmount(this.wealthMarketValue, rate);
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
    return this.isListed ? this.getGainLoss(rate, priceFactor) : convertAmount(this.wealthUnPL, rate);
  }

  getWealthUnPLPercentage(rate?: number, priceFactor?: number): number {
    return percentageOf(this.getWealthUnPL(rate, priceFactor), this.getWealthCostValue(rate, priceFactor));
  }

  getAccruedInterest(rate?: number, _priceFactor?: number): number {
    return convertAmount(this.accruedInterest, rate);
  }

  calcWealthAvgCost(): void {
    switch (this.wealthKind) {
      case 'listed':
        this.wealthAvgCost = this.getCostValue();
        break;
      case 'bond':
        this.wealthAvgCost = percentageOf(this.totalCost, this.investmentAmount);
        break;
      case 'investment':
        this.wealthAvgCost = this.avgCost;
    }
  }

  calcWealthMarketValue(): void {
    switch (this.wealthKind) {
      case 'listed':
        this.wealthMarketValue = this.getMarketValue(1, this.ownPriceFactor);
        break;
      case 'bond':
        this.wealthMarketValue = tidyAmount((this.investmentAmount * this.mktPrice) / 100);
        break;
      case 'investment':
        this.wealthMarketValue = this.mktPrice;
    }
  }

  calcWealthUnPL(): void {
    this.wealthUnPL = this.wealthGain;
  }

  calcWealthTotalReturn(): void {
    this.wealthTotalReturn = percentageOf(this.wealthGain + this.cashDividends, this.paidIn);
  }

  calcWealthRedeemedAmount(): void {
    this.wealthRedeemedAmount = this.redeemedAmount;
  }

  calcWealthValueOfPosition(): void {
    this.wealthValueOfPosition = sumOf([this.wealthMarketValue, this.accruedInterest]);
  }

  /** Only for funds and strategies does the back end name it. */
  calcWealthQuantity(): void {
    if (this.wealthKind !== 'investment' || !this.wealthQuantity) this.wealthQuantity = this.qty;
  }

  calcWealthCostValue(): void {
    this.wealthCostValue = this.getCostValue();
  }

  protected calculateWealthValues(): void {
    this.calcWealthAvgCost();
    this.calcWealthMarketValue();
    this.calcWealthUnPL();
    this.calcWealthTotalReturn();
    this.calcWealthRedeemedAmount();
    this.calcWealthValueOfPosition();
    this.calcWealthQuantity();
    this.calcWealthCostValue();
  }

  private get wealthGain(): number {
    switch (this.wealthKind) {
      case 'listed':
        return sumOf([this.wealthMarketValue, -this.getCostValue()]);
      case 'bond':
        return sumOf([this.wealthMarketValue, this.accruedInterest, -this.totalCost]);
      case 'investment':
        return sumOf([this.mktPrice, this.redeemedAmount, -this.investmentAmount]);
    }
  }

  /** What the return is measured against. */
  private get paidIn(): number {
    switch (this.wealthKind) {
      case 'listed':
        return this.getCostValue();
      case 'bond':
        return this.totalCost;
      case 'investment':
        return this.investmentAmount;
    }
  }

  private get isListed(): boolean {
    return this.wealthKind === 'listed';
  }

  private get wealthKind(): WealthKind {
    const { stockObject: stock } = this;
    if (!stock) return 'investment';
    if (isEtfOrEquity(stock)) return 'listed';
    return isBond(stock) ? 'bond' : 'investment';
  }
}
