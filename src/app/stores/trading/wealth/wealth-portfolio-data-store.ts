import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { recordsIn } from '@protocol/price/answer-sections';
import { SymbolKey, SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { AllOption } from '@app/constants/filters';
import { signalFields } from '@app/core/platform/signal-fields';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { HoldingSummaries, HoldingSummary } from '../accounts/holding-summaries';
import { isAll } from '../accounts/valuation';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { HoldingEntity } from '../holdings/holding-entity';
import { sumOf } from '../money/amounts';
import { HoldingAnswerType, HoldingAnswers } from '../portfolio/holding-answers';
import { PortfolioMap } from '../portfolio/holding-books';
import { HoldingConversions } from '../portfolio/holding-conversions.service';
import { joinKnown } from '../portfolio/holding-key';
import { HoldingRegister } from '../portfolio/holding-register';
import { gainPercentage, isHeld, sumUp, sumUpClasses } from '../portfolio/holding-sums';
import { mergeHoldings } from '../portfolio/merge-holdings';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { RiskReturnRecord, SharpeRatioRecord, readWealthFigures, wealthFields } from './wealth-fields';
import { valueManagedHolding } from './value-managed-holding';

/** Managed holdings of one class of products. */
export interface WealthAssetClassSummary extends Omit<HoldingSummary, 'GAIN_LOSS_PER'> {
  readonly AST_CLS_DES: string;
  readonly AST_CLS: number;
}

export interface HoldingWithGain {
  readonly holding: HoldingEntity;
  readonly gainLoss: number;
}

/** A numbered position in a bond and the amount that it holds. */
export interface BondPosition {
  readonly positionId: string;
  readonly positions: number;
  /** What no other order sells. */
  readonly free: number;
}

/** What the customer holds through the investment store: funds, strategies, ETFs and bonds in managed portfolios. */
@Injectable({ providedIn: 'root' })
export class WealthPortfolioDataStore
  extends signalFields(wealthFields)
  implements BaseTradeDataStore, HoldingSummaries
{
  readonly decimalPlaces = 2;

  /** 1 each time the figures about the customer's wealth have arrived. */
  readonly $wealthManagementDataLoaded = new BehaviorSubject<number | false>(false);
  /** True each time holdings have changed. */
  readonly $wealthDataStoreUpdateNotify = new BehaviorSubject(false);
  /** What the holdings are worth has changed; at most once a second by prices. */
  readonly valuesChanged$ = new Subject<void>();

  private readonly conversions = inject(HoldingConversions);
  private readonly register: HoldingRegister;

  constructor() {
    super();
    const notify = () => {
      this.$wealthDataStoreUpdateNotify.next(true);
      this.valuesChanged$.next();
    };
    this.register = new HoldingRegister({
      managed: true,
      keyOf: ({ exchange, symbol, investmentID, positionId }) =>
        joinKnown([investmentID, positionId].find(Boolean), exchange, symbol),
      commonKeyOf: ({ exchange, symbol }) => symbolKey(exchange, symbol),
      holdingsChanged: notify,
      referenceDataLoaded: notify,
      pricesChanged: () => {
        this.valuesChanged$.next();
      },
    });
    this.takeAnswers(inject(TradeStreamingResponseHandler));
    inject(AccountSummaryDataStore).wealthPortfolioDataStore = this;
    inject(SessionEndService).onEnd(() => {
      this.resetDataStores(true);
    });
  }

  /** By the number of the portfolio or "ALL", then by the key of the position. */
  get wealthPortfolioStore(): PortfolioMap {
    return this.register.portfolios;
  }

  updatePortfolio(data: TradeRecord, type: HoldingAnswerType): void {
    this.register.take(data, type);
  }

  updateWealthManagementData(record: TradeRecord): void {
    Object.assign(this, readWealthFigures(record));
    this.$wealthManagementDataLoaded.next(1);
  }

  /** Of a portfolio, of all portfolios of a cash account, or of all ("ALL"). */
  getWealthPortfolioHoldingsByPortfolio(account: string): readonly HoldingEntity[] {
    return this.register.portfolios.has(account) || isAll(account)
      ? this.register.holdingsOf(account)
      : this.getHoldingsListByCashAcc(account);
  }

  getHoldingsListByCashAcc(cashAccountNumber: string): readonly HoldingEntity[] {
    return this.register.holdingsOfCashAccount(cashAccountNumber);
  }

  getHoldingSummary(portfolio: string, currency: string): HoldingSummary {
    const value = sumUp(this.register.holdingsOf(portfolio), this.valuer(currency));
    return {
      MARKET_VAL: value.marketValue,
      COST_VAL: value.cost,
      GAIN_LOSS: value.gain,
      GAIN_LOSS_PER: gainPercentage(value),
      ACC_INTEREST: value.interest,
    };
  }

  canConvert(portfolio: string, currency: string): boolean {
    return this.conversions.canConvert(this.register.holdingsOf(portfolio), currency);
  }

  getHoldingSummaryWithAssetClass(portfolio: string, currency: string): readonly WealthAssetClassSummary[] {
    const classes = sumUpClasses(this.register.holdingsOf(portfolio), this.valuer(currency));
    return classes.map(({ description, assetClass, value }) => ({
      AST_CLS_DES: description,
      AST_CLS: assetClass,
      MARKET_VAL: value.marketValue,
      COST_VAL: value.cost,
      GAIN_LOSS: value.gain,
      ACC_INTEREST: value.interest,
    }));
  }

  /** What is still held, each position with its gain or loss in the currency. */
  getHoldingListWithPnL(portfolio: string, currency: string): readonly HoldingWithGain[] {
    const valueOf = this.valuer(currency);
    const held = this.register.holdingsOf(portfolio).filter(isHeld);
    return held.map(holding => ({ holding, gainLoss: holding.stockObject ? valueOf(holding).gain : 0 }));
  }

  /** Without a portfolio the first that holds the fund. */
  getWealthPortfolioETFHoldings(
    exchangeCode: string,
    symbolCode: string,
    portfolio?: string,
  ): HoldingEntity | undefined {
    const key = symbolKey(exchangeCode, symbolCode);
    return portfolio ? this.register.portfolios.get(portfolio)?.get(key) : this.getHoldingListWithSymbolKey(key)[0];
  }

  /** Without the id of an investment the first one in the product. */
  getWealthPortfolioHoldingEntity(
    portfolio: string,
    investmentId: string | undefined,
    exchangeCode: string,
    symbolCode: string,
  ): HoldingEntity | undefined {
    const holdings = this.register.portfolios.get(portfolio);
    if (investmentId) return holdings?.get(joinKnown(investmentId, exchangeCode, symbolCode));
    return this.register.holdingsOf(portfolio).find(isIn(symbolKey(exchangeCode, symbolCode)));
  }

  getWealthHoldingEntity(exchangeCode: string, symbolCode: string): HoldingEntity | undefined {
    return this.getHoldingListWithSymbolKey(symbolKey(exchangeCode, symbolCode))[0];
  }

  /** The positions of all portfolios in a product. */
  getHoldingListWithSymbolKey(key: SymbolKey): readonly HoldingEntity[] {
    return this.register.ownHoldings().filter(isIn(key));
  }

  /** The products that are held, each once, by the codes for which prices are asked. */
  getPortfolioSymbolTupleList(portfolio: string): readonly SymbolPair[] {
    const pairs = this.register.holdingsOf(portfolio).map(priceSymbol);
    return [...new Map(pairs.map(pair => [symbolKey(...pair), pair])).values()];
  }

  /** The customer holds the product already: buying more tops it up. */
  checkTopUpOrder(exchangeCode: string, symbolCode: string): boolean {
    return this.getHoldingListWithSymbolKey(symbolKey(exchangeCode, symbolCode)).some(isHeld);
  }

  /** The numbered positions in a bond that a portfolio holds. */
  getPositionList(isin: string, portfolio: string): readonly BondPosition[] | undefined {
    const positions = this.register
      .holdingsOf(portfolio)
      .filter(isHeld)
      .filter(({ isin: own, stockObject }) => isin === (own ?? stockObject?.isin))
      .flatMap(({ positionId, qty, sellPending, sellPendingUnits }) => {
        const free = Math.max(sumOf([qty, -(sellPending || sellPendingUnits)]), 0);
        return positionId ? { positionId, positions: qty, free } : [];
      });
    return positions.length ? positions : undefined;
  }

  /** Makes the entry of a product in "ALL" what the holdings are together. */
  calcAvgAndSetValues(holdings: readonly HoldingEntity[], key: string): void {
    const merged = this.register.portfolios.get(AllOption.All)?.get(key);
    if (merged) mergeHoldings(merged, holdings);
  }

  resetDataStores(hard?: boolean): void {
    if (!hard) return;
    this.register.clear();
    Object.assign(this, wealthFields());
    this.$wealthManagementDataLoaded.next(false);
    this.$wealthDataStoreUpdateNotify.next(false);
  }

  private valuer(currency: string) {
    return (holding: HoldingEntity) => valueManagedHolding(holding, this.conversions.ofHolding(holding, currency));
  }

  private takeAnswers(handler: TradeStreamingResponseHandler): void {
    inject(HoldingAnswers).register((data, type) => {
      this.updatePortfolio(data, type);
    });
    const group = TradeMetaGroups.Inquiry;
    handler.registerModelUpdater(
      { group, types: [InquiryResponseTypes.WealthPortfolioWealthManagement] },
      ({ data }) => {
        if (Object.keys(data).length) this.updateWealthManagementData(data);
      },
    );
    handler.registerModelUpdater({ group, types: [InquiryResponseTypes.WealthGrowthChartData] }, ({ data }) => {
      if (Object.keys(data).length) this.updateChartData(data);
    });
  }

  private updateChartData(data: TradeRecord): void {
    this.allRiskReturnData = recordsIn<RiskReturnRecord>(data['allRiskReturnData']);
    this.equityRiskReturnData = recordsIn<RiskReturnRecord>(data['equityRiskReturnData']);
    this.allSharpRatioData = recordsIn<SharpeRatioRecord>(data['allSharpRatioData']);
    this.equitySharpRatioData = recordsIn<SharpeRatioRecord>(data['equitySharpRatioData']);
  }
}

/** Of bonds this is the ISIN, unless the reference data knows the code of the position. */
function priceSymbol({ exchange, symbol, isin, accountCategory, stockObject }: HoldingEntity): SymbolPair {
  const isBond = accountCategory === AccountCategory.FIXED_INCOME;
  return [exchange, isBond && isin && !stockObject?.isMetaLoaded ? isin : symbol];
}

function isIn(key: SymbolKey): (holding: HoldingEntity) => boolean {
  return ({ exchange, symbol }) => symbolKey(exchange, symbol) === key;
}
