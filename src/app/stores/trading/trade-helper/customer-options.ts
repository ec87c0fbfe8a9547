import { inject } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { RecurringPaymentInstrument } from '@protocol/codes/cash';
import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { PortfolioRecord } from '@protocol/trade/records';
import { InvestmentKind } from '@app/constants/investment-store';
import { StoreCategoryConfig } from '@app/core/configuration/app-config';
import { ConfigService } from '@app/core/configuration/config.service';
import { isSpot } from '@app/core/formatting/instrument-type';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isOrderedByAmount } from '../../market-data/quotes/instrument-kind';
import {
  RatedProduct,
  StoreOffer,
  displayLevel,
  fitsRisk,
  kindVisibility,
  offeredCodes,
  productVisibility,
  recurringPaymentKind,
} from '../rules/store-offer';
import {
  canExerciseOptions,
  portfoliosOf,
  tradeAccount,
  tradedExchanges,
  tradingOn,
  tradingPortfolios,
} from '../rules/trade-accounts';
import { isManaged } from '../user/portfolio-lists';
import { AgreementSignStatus } from '../user/trade-user-fields';
import { OrderGuards } from './order-guards';

/** A product as the store keeps it; its codes are there once its data has arrived. */
interface StoreProduct {
  readonly tcl1?: number;
  readonly tcl2?: number;
  readonly tickerData?: { readonly tcl1?: number; readonly tcl2?: number } | null;
}

/** Answers with which accounts, on which exchanges and in which products the customer may trade. */
export abstract class CustomerOptions extends OrderGuards {
  protected readonly configService = inject(ConfigService);
  private readonly priceHelperService = inject(PriceHelperService);

  getTradeEnabledPortfolioList(): readonly PortfolioRecord[] {
    return tradingPortfolios(this.portfolios);
  }

  getTradeEnabledPortfolioListForExchange(exchangeCode: string): readonly PortfolioRecord[] {
    return tradingOn(this.getTradeEnabledPortfolioList(), exchangeCode);
  }

  getTradeEnabledInvestmentPortfolioList(): readonly PortfolioRecord[] {
    return portfoliosOf(this.portfolios, AccountCategory.INVESTMENT);
  }

  getTradeEnabledFixedIncomePortfolioList(): readonly PortfolioRecord[] {
    return portfoliosOf(this.portfolios, AccountCategory.FIXED_INCOME);
  }

  getTradeEnabledStorePortfolioListForExchange(exchangeCode?: string): readonly PortfolioRecord[] {
    return tradingOn(this.getTradeEnabledInvestmentPortfolioList(), exchangeCode);
  }

  getTradeEnabledFixedIncomePortfolioListForExchange(exchangeCode?: string): readonly PortfolioRecord[] {
    return tradingOn(this.getTradeEnabledFixedIncomePortfolioList(), exchangeCode);
  }

  /** The portfolio to begin with: one that pays in the currency, whose prices may be in its minor unit. */
  getPortfolioFromSymbolCurrency<P extends PortfolioRecord>(portfolios: readonly P[], currency: string): P | undefined {
    const major = this.priceHelperService.getMajorCurrencyFromSymbolCurrency(currency);
    return portfolios.find(({ cashAccountCurrency }) => cashAccountCurrency === major) ?? portfolios[0];
  }

  getExeBrokerCodeForExchange(portfolio: PortfolioRecord | null | undefined, exchangeCode: string): string | undefined {
    return tradeAccount(portfolio, exchangeCode)?.brokerId;
  }

  getTradeEnabledExchangeList(): readonly string[] {
    return tradedExchanges(this.getTradeEnabledPortfolioList(), true);
  }

  /** Of all accounts, whether they may trade or not. */
  getTradeExgList(): readonly string[] {
    const { tradeExchangesList } = this.tradeUserDataStore;
    if (tradeExchangesList.length) return tradeExchangesList;
    return (this.tradeUserDataStore.tradeExchangesList = tradedExchanges(this.portfolios));
  }

  isTradeEnabledExchange(exchangeCode: string): boolean {
    return this.getTradeEnabledExchangeList().includes(exchangeCode);
  }

  /** An order that is for one portfolio may leave from that one too: ETFs stand in portfolios for investments as well. */
  isTradeEnabledStock({ exchangeCode, isSuspended, assetClass }: StockEntity, portfolio?: string): boolean {
    if (isSuspended || assetClass === Number(AssetClassTypes.Index)) return false;
    return this.isTradeEnabledExchange(exchangeCode) || this.tradesFrom(portfolio, exchangeCode);
  }

  /** Funds and strategies are ordered by amount, and only from a portfolio for investments. */
  canInvestIn(stock: Pick<StockEntity, 'exchangeCode' | 'assetClass'>): boolean {
    return isOrderedByAmount(stock) && this.getTradeEnabledStorePortfolioListForExchange(stock.exchangeCode).length > 0;
  }

  /** Investments and bonds are kept apart from other holdings. */
  isStorePortfolio(securityAccountNumber: string): boolean {
    const portfolio = this.tradeUserDataStore.userEntity.portfolioMap.get(securityAccountNumber);
    return !!portfolio && isManaged(portfolio);
  }

  isOptionExerciseEnabled(exchangeCode: string): boolean {
    const portfolios = this.getTradeEnabledPortfolioListForExchange(exchangeCode);
    return canExerciseOptions(portfolios, this.tradeUserDataStore.executingBrokerList, exchangeCode);
  }

  isAgreementSigned(): boolean {
    return this.tradeUserDataStore.userEntity.agreementSignStatus !== AgreementSignStatus.NOT_ALLOWED;
  }

  /** The institution offers bonds. */
  isFixedIncomeEnabled(): boolean {
    const bonds = this.storeOffer.assetClasses.filter(({ tcl1 }) => tcl1 === Number(StoreProfileType.fixedIncome));
    return bonds.some(({ visibility = 0 }) => visibility > 0);
  }

  async getStoreDisplayEnabledLevel(): Promise<string> {
    return displayLevel(await this.configuredOffer());
  }

  async getStoreVisibilityEnabledTclList(): Promise<readonly number[]> {
    return offeredCodes(await this.configuredOffer());
  }

  async getVisibilityLevelFromAssetClass(kind: InvestmentKind | string): Promise<number> {
    return kindVisibility(await this.configuredOffer(), kind);
  }

  /** 1: the product is bought by telephone; 0: not at all. */
  getVisibilityLevelFromSymbolTcl(tcl1: number, tcl2: number): number {
    return productVisibility(this.storeOffer, { tcl1, tcl2 });
  }

  /** The kinds of products on offer, once the institution has told what it shows. */
  async getDisplayEnabledStoreWidgetConfig(): Promise<readonly StoreCategoryConfig[]> {
    await firstValueFrom(this.tradeUserDataStore.userEntity.institutuinalDataStream.pipe(filter(Boolean)));
    const offer = await this.configuredOffer();
    return offer.kinds.filter(({ category }) => kindVisibility(offer, category) > 0);
  }

  /** Of funds and strategies. */
  isBuyEnabledStoreEntity(product: StoreProduct): boolean {
    const { tcl1 = 0, tcl2 = 0 } = product.tickerData ?? product;
    return this.getVisibilityLevelFromSymbolTcl(tcl1, tcl2) > 0;
  }

  /** False: the product may be riskier than suits the customer, of which he must be warned. */
  isStoreTradeEnabled(product: RatedProduct): boolean {
    return fitsRisk(this.tradeUserDataStore.userEntity.corvaneStoreRiskCategory, product);
  }

  isFixedIncomeTradeEnabled(bond: RatedProduct): boolean {
    return this.isStoreTradeEnabled(bond);
  }

  /** Undefined where no standing order can be given for such a product. */
  getRecPaymentFromSymbolTcl(tcl1: number, tcl2: number): RecurringPaymentInstrument | undefined {
    return recurringPaymentKind(tcl1, tcl2);
  }

  /**
   * How a standing order for the symbol is booked; undefined where none can be given. An amount seldom buys whole shares,
   * so of them it takes those that are sold in parts.
   */
  recurringPaymentOf(stock: StockEntity): RecurringPaymentInstrument | undefined {
    const isShare = this.isRecurringEnbaleForEquity(stock.assetClass) || this.isRecurringEnableForSpot(stock);
    return (
      this.getRecPaymentFromSymbolTcl(stock.tcl1, stock.tcl2) ??
      (isShare && this.isSoldInParts(stock.exchangeCode) ? RecurringPaymentInstrument.COMMON_STOCK : undefined)
    );
  }

  isRecurringEnbaleForEquity(assetClass: AssetClassTypes | number): boolean {
    return [AssetClassTypes.Equity, AssetClassTypes.ETF].includes(assetClass);
  }

  isRecurringEnableForSpot(stock: Pick<StockEntity, 'instrumentType'>): boolean {
    return isSpot(stock);
  }

  private tradesFrom(number: string | undefined, exchangeCode: string): boolean {
    const own = this.portfolios.filter(
      ({ securityAccountNumber, isTradeEnabled }) => securityAccountNumber === number && !!isTradeEnabled,
    );
    return tradingOn(own, exchangeCode).length > 0;
  }

  private isSoldInParts(exchangeCode: string): boolean {
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    return this.getTradeEnabledPortfolioListForExchange(exchangeCode).some(
      ({ securityAccountNumber }) =>
        exchange.getFractionalTradeEnabledDataForPortfolio(securityAccountNumber).isFractionalTradeEnabled,
    );
  }

  private get portfolios(): readonly PortfolioRecord[] {
    return this.tradeUserDataStore.userEntity.portfolioList;
  }

  private get storeOffer(): StoreOffer {
    return {
      kinds: this.configService.configObj.storeConfig ?? [],
      assetClasses: this.tradeUserDataStore.userEntity.institutionalData.assetClassList ?? [],
    };
  }

  /** The same for callers who may come before the configuration. */
  private async configuredOffer(): Promise<StoreOffer> {
    await this.configService.getConfigVal('storeConfig');
    return this.storeOffer;
  }
}
