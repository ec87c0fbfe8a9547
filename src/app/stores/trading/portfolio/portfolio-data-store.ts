import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import { AllOption } from '@app/constants/filters';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';
import { groupBy } from '@app/core/collections/group-by';
import { formatPercentageValue, formatPriceValue } from '@app/core/formatting/number-text';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { StoreFixedIncomeProfileDataStore } from '../../market-data/profiles/store-fixed-income-profile-data-store';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { HoldingSummaries, HoldingSummary } from '../accounts/holding-summaries';
import { TreasurySavings } from '../accounts/treasury-savings.service';
import { isAll } from '../accounts/valuation';
import { AdvancedPortfolioData } from '../advanced-portfolio/advanced-portfolio-data';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { HoldingEntity } from '../holdings/holding-entity';
import { isBond } from '../../market-data/quotes/instrument-kind';
import { isInBuiltPortfolio } from '../holdings/holding-kind';
import { paidPriceOf } from '../holdings/holding-valuation';
import { marketPriceOf } from '../holdings/market-price';
import { percentageOf, sumOf, tidyAmount } from '../money/amounts';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { isManaged } from '../user/portfolio-lists';
import { valueManagedHolding } from '../wealth/value-managed-holding';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { AllocationEntry, AllocationType, allocate, allocationChoices, foldAllocation } from './allocation';
import { AllocationGroups } from './allocation-groups.service';
import { attribute } from './attribution';
import { HoldingAnswerType, HoldingAnswers } from './holding-answers';
import { PortfolioMap } from './holding-books';
import { PositionIdentity, holdingKey } from './holding-key';
import { HoldingRegister } from './holding-register';
import { HoldingRow, HoldingRows, HoldingsWithTotal, NoHoldings } from './holding-rows.service';
import { HoldingValue, Valuer, gainPercentage, sumUp, sumUpClasses } from './holding-sums';
import { mergeHoldings } from './merge-holdings';
import { isLeveraged, valueHolding } from './value-holding';

const Event = PortfolioDataUpdateEvent;

/** The holdings of one class of products. */
export interface AssetClassSummary extends Omit<HoldingSummary, 'GAIN_LOSS_PER' | 'ACC_INTEREST'> {
  readonly AST_CLS_DES: string;
  readonly AST_CLS: number;
}

/** What a portfolio has cost and is worth, as numbers and as texts. */
export interface PortfolioTotals {
  readonly rawCostVal: number;
  readonly dispCostVal: string;
  readonly rawMarketVal: number;
  readonly dispMarketValue: string;
  readonly rawProfitLoss: number;
  readonly dispProfitLoss: string;
  readonly profitLossPercentage: string;
}

/** What the customer holds, apart from managed portfolios, and the reports on it. */
@Injectable({ providedIn: 'root' })
export class PortfolioDataStore extends AdvancedPortfolioData implements BaseTradeDataStore, HoldingSummaries {
  private static instance: PortfolioDataStore | undefined;

  /** Set by the first chart of gains and losses since the page was opened. */
  isFirstTimeLoaded = false;

  private readonly allocationGroups = inject(AllocationGroups);
  private readonly bondProfiles = inject(StoreFixedIncomeProfileDataStore);
  private readonly holdingRows = inject(HoldingRows);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  private readonly register = new HoldingRegister({
    managed: false,
    keyOf: position => this.generateandGetPortfolioKey(position),
    commonKeyOf: holding => this.generateandGetPortfolioKey(holding),
    holdingsChanged: () => {
      this.updateAllocationSelectionList();
      this.notices.send(Event.portfolioSymbolListLoaded, true);
      this.calculateAttribution();
    },
    referenceDataLoaded: () => {
      this.updateAllocationSelectionList();
      this.notices.send(Event.portfolioSymMetaUpdated, true);
      this.calculateAttribution();
    },
    pricesChanged: () => {
      this.calculateAttribution();
    },
  });
  /** What the header of the advanced portfolio shows; no currency means the user's own. */
  private advancedSelection = { cashAccount: AllOption.All as string, currency: '' };

  constructor() {
    super();
    PortfolioDataStore.instance = this;
    inject(HoldingAnswers).register((data, type) => {
      this.updatePortfolio(data, type);
    });
    inject(TreasurySavings).changed$.subscribe(portfolioRecords => {
      this.updateTreasuryBillPositionList({ data: { portfolioRecords } });
    });
    inject(AccountSummaryDataStore).portfolioDataStore = this;
    // After the store of the rates, which came with the conversions above and has taken them by then
    const rates = { group: TradeMetaGroups.Finance, types: [FinanceResponseTypes.ExchangeRate] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(rates, () => {
      this.calculateAttribution();
    });
    this.wealthPortfolioDataStore.valuesChanged$.subscribe(() => {
      this.calculateAttribution();
    });
    const reset = () => {
      this.resetDataStores(true);
    };
    inject(DataStoreUtilService).registerReset('portfolio', reset);
    inject(SessionEndService).onEnd(reset);
  }

  /** For code that is not built by injection. */
  static getInstance(): PortfolioDataStore {
    if (!PortfolioDataStore.instance) throw new Error('The portfolio store has not been created yet');
    return PortfolioDataStore.instance;
  }

  /** By the number of the portfolio or "ALL", then by the key of the position. */
  get portfolioStore(): PortfolioMap {
    return this.register.portfolios;
  }

  /** True when the data of the event has changed, false when an answer held none. */
  getDataStoreUpdateNotify(event: PortfolioDataUpdateEvent): Observable<boolean> {
    return this.notices.of(event);
  }

  /** Takes what an answer tells of holdings. */
  updatePortfolio(data: TradeRecord, type: HoldingAnswerType): void {
    this.register.take(data, type);
  }

  generateandGetPortfolioKey(position: PositionIdentity): string {
    return holdingKey(position, this.priceHelperService.isUnifiedFIExchange(position.exchange));
  }

  getHoldingList(portfolio: string, _currency?: string): readonly HoldingEntity[] {
    return this.register.holdingsOf(portfolio);
  }

  getHoldingsListByCashAcc(cashAccountNumber: string): readonly HoldingEntity[] {
    return this.register.holdingsOfCashAccount(cashAccountNumber);
  }

  getHoldingEntity(portfolio: string, key: string): HoldingEntity | undefined {
    return this.register.portfolios.get(isAll(portfolio) ? AllOption.All : portfolio)?.get(key);
  }

  /** The positions under the key in all portfolios, to find out from which of them it can be sold. */
  getHoldingListWithSymbolKey(key: string): readonly HoldingEntity[] {
    return this.register
      .ownHoldings()
      .filter(holding => !isInBuiltPortfolio(holding) && this.generateandGetPortfolioKey(holding) === key);
  }

  /** Symbol keys, as the exchange store names the stocks that have changed. */
  getPortfolioSymbolList(portfolio: string): readonly string[] {
    return this.getPortfolioSymbolTupleList(portfolio).map(pair => symbolKey(...pair));
  }

  getPortfolioSymbolTupleList(portfolio: string): readonly SymbolPair[] {
    const holdings = this.register.holdingsOf(portfolio);
    const symbols = groupBy(holdings, ({ exchange, symbol }) => symbolKey(exchange, symbol));
    return [...symbols.values()].flatMap(([first]) => (first ? [[first.exchange, first.symbol] as const] : []));
  }

  getHoldingSummary(portfolio: string, currency: string, withoutLeveraged = false): HoldingSummary {
    return summary(sumUp(this.register.holdingsOf(portfolio), this.valuer(currency, withoutLeveraged)));
  }

  canConvert(portfolio: string, currency: string): boolean {
    return this.conversions.canConvert(this.register.holdingsOf(portfolio), currency);
  }

  getHoldingSummaryByCashAcc(cashAccountNumber: string, currency: string): HoldingSummary {
    return summary(sumUp(this.getHoldingsListByCashAcc(cashAccountNumber), this.valuer(currency)));
  }

  getHoldingSummaryWithAssetClass(portfolio: string, currency: string): readonly AssetClassSummary[] {
    const classes = sumUpClasses(this.register.holdingsOf(portfolio), this.valuer(currency));
    return classes.map(({ description, assetClass, value }) => {
      const { GAIN_LOSS_PER: _, ...amounts } = summary(value);
      return { AST_CLS_DES: description, AST_CLS: assetClass, ...amounts };
    });
  }

  /** What is held, each position with its gain or loss in the currency. */
  getHoldingListWithGainLoss(portfolio: string, currency: string): readonly HoldingRow[] {
    const { holdingList = [] } = this.getHoldingListWithTotalEntry(portfolio, currency);
    return holdingList.filter(({ isCoveredCallMaster }) => !isCoveredCallMaster);
  }

  /** The rows of a list of holdings, valued in the currency, with their total. Computations that ask follow prices. */
  getHoldingListWithTotalEntry(portfolio: string, currency: string): HoldingsWithTotal | NoHoldings {
    return this.holdingRows.withTotal(this.register.holdingsOf(portfolio), currency);
  }

  /** The same for everything that is held through a cash account, managed or not. */
  getCashAccountHoldings(cashAccountNumber: string, currency: string): HoldingsWithTotal | NoHoldings {
    return this.holdingRows.withTotal(this.allHoldingsOf(cashAccountNumber), currency);
  }

  /** One position of a portfolio or of all of them ("ALL"), managed or not. */
  getHoldingRow(portfolio: string, key: string, currency: string): HoldingRow | undefined {
    const managed = this.wealthPortfolioDataStore.getWealthPortfolioHoldingsByPortfolio(portfolio);
    const { holdingList } = this.holdingRows.withTotal([...this.getHoldingList(portfolio), ...managed], currency);
    return holdingList?.find(row => row.key === key);
  }

  getTotalPortfolioSummaryData(portfolio: string, currency: string): PortfolioTotals {
    const { cost, marketValue } = sumUp(this.register.holdingsOf(portfolio), this.valuer(currency));
    const profit = sumOf([marketValue, -cost]);
    return {
      rawCostVal: cost,
      dispCostVal: formatPriceValue(cost, 2),
      rawMarketVal: marketValue,
      dispMarketValue: formatPriceValue(marketValue, 2),
      rawProfitLoss: profit,
      dispProfitLoss: formatPriceValue(profit, 2),
      profitLossPercentage: formatPercentageValue(percentageOf(profit, cost)),
    };
  }

  override getMarketPrice(exgSym: SymbolPair): number {
    const stock = this.exchangeDataStore.getOrAddStock(exgSym);
    return marketPriceOf(stock, isBond(stock) ? this.bondProfiles.bonds.getPatiently(exgSym).live() : undefined);
  }

  /** What each bond has earned is known of the positions held now: more or fewer of them earn in proportion. */
  override interestOf(exgSym: SymbolPair, quantity: number, currency: string): number {
    const held = this.wealthPortfolioDataStore.getHoldingListWithSymbolKey(symbolKey(...exgSym));
    const total = sumOf(held.map(({ qty }) => qty));
    if (total === 0) return 0;
    const rateOf = (holding: HoldingEntity) => this.conversions.ofHolding(holding, currency).rate;
    const interest = sumOf(held.map(holding => holding.getAccruedInterest(rateOf(holding))));
    return tidyAmount((interest * quantity) / total);
  }

  override averagePriceOf(bond: SymbolPair): number | undefined {
    const held = this.wealthPortfolioDataStore.getHoldingListWithSymbolKey(symbolKey(...bond));
    const total = sumOf(held.map(({ qty }) => qty));
    return total === 0 ? undefined : tidyAmount(sumOf(held.map(holding => holding.qty * paidPriceOf(holding))) / total);
  }

  /** Everything that is held through a cash account, managed or not, by the keys of the positions. */
  getHoldingsForTheCashAccount(cashAccountNumber: string): Readonly<Record<string, Map<string, HoldingEntity>>> {
    const holdings = this.allHoldingsOf(cashAccountNumber);
    const positions = groupBy(holdings, holding => this.generateandGetPortfolioKey(holding));
    const merged = [...positions].map(([key, parts]) => [key, mergedHolding(parts)] as const);
    return { [cashAccountNumber]: new Map(merged) };
  }

  updateAllocationSelectionList(): void {
    const stocks = this.getHoldingList(AllOption.All).flatMap(({ stockObject }) => stockObject ?? []);
    const known = stocks.filter(({ isMetaLoaded }) => isMetaLoaded);
    this.allocationSelectionList = allocationChoices(
      known.map(({ assetClass }) => assetClass),
      known.map(stock => this.conversions.majorCurrency(stock)),
    );
  }

  /** Currencies of holdings that shares and results leave out, since there is no rate: of the portfolio in the filter. */
  get currenciesLeftOut(): readonly string[] {
    const holdings = this.getHoldingList(this.selectedPortfolioInFilter);
    return this.conversions.currenciesWithoutRate(holdings, this.currencyInFilter);
  }

  /** The same of everything that is held through a cash account. */
  currenciesLeftOutOf(cashAccountNumber: string, currency: string): readonly string[] {
    return this.conversions.currenciesWithoutRate(this.allHoldingsOf(cashAccountNumber), currency);
  }

  /** Shows how the portfolio of the filter is spread: its `count` largest parts, and the others as one. */
  updateAllocationSummary(count: number, type = AllocationType.Holdings): void {
    const holdings = this.withRate(this.getHoldingList(this.selectedPortfolioInFilter), this.currencyInFilter);
    const { OTHER } = this.texts;
    const values = this.allocationGroups.sort(holdings, type, this.valuer(this.currencyInFilter));
    const rest = { description: OTHER, symbolDescription: OTHER, exgSymbol: [] } as const;
    this.sectorAllocationList = foldAllocation(allocate(values), count, rest);
    this.notices.send(Event.allocationListUpdated, true);
  }

  /** The same for everything that is held through a cash account. */
  getAdvancedAllocationSummary(
    count: number,
    type: AllocationType,
    cashAccountNumber: string,
    currency: string,
  ): readonly AllocationEntry[] {
    const holdings = this.withRate(this.allHoldingsOf(cashAccountNumber), currency);
    const values = this.allocationGroups.sort(holdings, type, this.valuerOfAll(currency));
    return foldAllocation(allocate(values), count, { description: this.texts.OTHER });
  }

  /** Works out anew what each position adds to the result, for the portfolio pages and for the advanced portfolio. */
  calculateAttribution(): void {
    const { selectedPortfolioInFilter: portfolio, currencyInFilter: currency } = this;
    const holdings = this.withRate(this.getHoldingList(portfolio), currency);
    const totals = sumUp(holdings, this.valuer(currency));
    this.totalCostValue = totals.cost;
    this.totalMarketValue = totals.marketValue;
    this.totalProfitLoss = totals.gain;
    this.totalProfitLossPercentage = gainPercentage(totals);
    this.portfolioAttributionArray = attribute(holdings, this.valuer(currency));
    this.notices.send(Event.attributionCalculated, true);
    this.calculateAdvancedAttribution();
  }

  /** To be called with what the header of the advanced portfolio shows; then it is kept current. */
  calculateAdvancedAttribution(selection = this.advancedSelection): void {
    this.advancedSelection = selection;
    const currency = selection.currency || this.defaultCurrency;
    const holdings = this.withRate(this.allHoldingsOf(selection.cashAccount), currency);
    this.advPortfolioAttributionArray = attribute(holdings, this.valuerOfAll(currency));
    this.notices.send(Event.advancedAttributionCalculated, this.advPortfolioAttributionArray.length > 0);
  }

  resetDataStores(hard?: boolean): void {
    if (!hard) return;
    this.register.clear();
    this.resetFields();
    this.advancedSelection = { cashAccount: AllOption.All, currency: '' };
    this.wealthPortfolioDataStore.resetDataStores(true);
  }

  private get currencyInFilter(): string {
    return this.selectedCurrencyInFilter || this.defaultCurrency;
  }

  private get defaultCurrency(): string {
    return this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
  }

  private allHoldingsOf(cashAccountNumber: string): readonly HoldingEntity[] {
    const managed = this.wealthPortfolioDataStore.getHoldingsListByCashAcc(cashAccountNumber);
    return [...this.getHoldingsListByCashAcc(cashAccountNumber), ...managed];
  }

  /** Dollars that can't be converted are no dinars: what has no worth in the currency is in no sum. */
  private withRate(holdings: readonly HoldingEntity[], currency: string): readonly HoldingEntity[] {
    return holdings.filter(({ currency: from }) => this.conversions.hasRate(currency, from));
  }

  private valuer(currency: string, withoutLeveraged = false): Valuer {
    return holding => {
      const value = valueHolding(holding, this.conversions.ofHolding(holding, currency));
      return withoutLeveraged && isLeveraged(holding) ? { ...value, marketValue: value.gain } : value;
    };
  }

  private valuerOfAll(currency: string): Valuer {
    return holding => {
      const value = isManaged(holding) ? valueManagedHolding : valueHolding;
      return value(holding, this.conversions.ofHolding(holding, currency));
    };
  }
}

function summary(value: HoldingValue): HoldingSummary {
  const { marketValue: MARKET_VAL, cost: COST_VAL, gain: GAIN_LOSS } = value;
  return { MARKET_VAL, COST_VAL, GAIN_LOSS, GAIN_LOSS_PER: gainPercentage(value) };
}

/** Several parts become a copy: the parts themselves are shown elsewhere. */
function mergedHolding(parts: readonly HoldingEntity[]): HoldingEntity {
  const [first, ...others] = parts;
  if (first && !others.length) return first;
  const merged = new HoldingEntity();
  mergeHoldings(merged, parts);
  return merged;
}
