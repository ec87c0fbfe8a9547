import { Injector } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { PortfolioRecord } from '@protocol/trade/records';
import { FeatureConfig } from '@app/config/feature-config';
import { AllOption } from '@app/constants/filters';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { watchFields } from '@app/core/live/watched-fields';
import { BaseTradeEntity } from '../base-trade-entity';
import { InstitutionalData } from './institutional-data';
import {
  AccountItem,
  PortfolioLists,
  arrangePortfolios,
  exchangesOf,
  isCategory,
  isManaged,
  portfolioItem,
} from './portfolio-lists';
import { TradeUserFields, clearedPasswordPolicy, tradeUserFields } from './trade-user-fields';

const NO_INSTITUTIONAL_DATA: InstitutionalData = {};

/** What the portfolios are arranged in, with those that it was made from. */
const NO_LISTS: PortfolioLists & { readonly source: readonly PortfolioRecord[] } = {
  source: [],
  ...arrangePortfolios([]),
};

const TradeUserEntityBase = BaseTradeEntity as new () => BaseTradeEntity & TradeUserFields;

/** The customer who is logged in: one object for the page's life, which a new session fills anew. */
export class TradeUserEntity extends TradeUserEntityBase {
  readonly #institutionalData = new BehaviorSubject<InstitutionalData | null>(null);
  #lists = NO_LISTS;

  readonly #injector: Injector;

  constructor(injector: Injector, values?: object) {
    super();
    this.#injector = injector;
    watchFields(this, tradeUserFields());
    Object.assign(this, values);
  }

  /** Empty until it has arrived. */
  get institutionalData(): InstitutionalData {
    return this.live().#institutionalData.value ?? NO_INSTITUTIONAL_DATA;
  }

  set institutionalData(data: InstitutionalData | null | undefined) {
    this.#institutionalData.next(data ?? null);
    this.wake();
  }

  /** Null until the data has arrived. */
  get institutuinalDataStream(): Observable<InstitutionalData | null> {
    return this.#institutionalData;
  }

  get portfolioMap(): ReadonlyMap<string, PortfolioRecord> {
    return this.lists.portfolioMap;
  }

  /** Name and number of a portfolio, where there is room for both. */
  portfolioText(securityAccountNumber: string): string {
    const name = this.portfolioMap.get(securityAccountNumber)?.securityAccountName;
    return name ? `${name} (${securityAccountNumber})` : securityAccountNumber;
  }

  /** The entries of a select box with room for both. */
  portfolioOptions(portfolios: readonly Pick<PortfolioRecord, 'securityAccountNumber'>[]) {
    return portfolios.map(({ securityAccountNumber: value }) => ({ value, viewValue: this.portfolioText(value) }));
  }

  get currencyOptions() {
    return this.currencyList.map(value => ({ value, viewValue: value }));
  }

  get cashAccountMap(): ReadonlyMap<string, readonly PortfolioRecord[]> {
    return this.lists.cashAccountMap;
  }

  get investmentEnabledPortfolioList(): readonly PortfolioRecord[] {
    return this.portfolioList.filter(isCategory(AccountCategory.INVESTMENT));
  }

  get fixedIncomeEnabledPortfolioList(): readonly PortfolioRecord[] {
    return this.portfolioList.filter(isCategory(AccountCategory.FIXED_INCOME));
  }

  get treasuryEnabledportfolioList(): readonly PortfolioRecord[] {
    return this.portfolioList.filter(portfolio => portfolio.treasuryEnabled);
  }

  get equityEnableExchanges(): readonly string[] {
    return exchangesOf(this.portfolioList.filter(isCategory(AccountCategory.EQUITY)));
  }

  get investmentEnabledExchangeList(): readonly string[] {
    return exchangesOf(this.investmentEnabledPortfolioList);
  }

  get fixedIncomeEnabledExchangeList(): readonly string[] {
    return exchangesOf(this.fixedIncomeEnabledPortfolioList);
  }

  get wealthPortfolioDropDownList(): readonly AccountItem[] {
    return this.portfolioList.filter(isManaged).map(portfolioItem);
  }

  /**
   * Takes over the record of the customer. What it doesn't tell of the passwords is forgotten, so a record that tells
   * only a part is to be assigned field by field.
   */
  override setValues(values: object): void {
    Object.assign(this, clearedPasswordPolicy(), { tradingPasswordValidated: false });
    super.setValues(values);
    const commonHelperService = this.#injector.get(CommonHelperService);
    if (!commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewPasswordPolicy)) return;
    const { lowerCaseRequired, numericRequired, passwordMinLen, specialCharRequired, upperCaseRequired } = this;
    const policy = { lowerCaseRequired, numericRequired, passwordMinLen, specialCharRequired, upperCaseRequired };
    Object.assign(this, { loginPwPolicy: policy, tradePwPolicy: policy });
  }

  /** The portfolios of a kind, or all of them. */
  portfolioDropDownList(
    tradingOnly = false,
    category?: AccountCategory,
    withoutPortfolioBuilder = false,
  ): readonly AccountItem[] {
    const items = tradingOnly || category ? this.itemsOf(tradingOnly, category) : this.lists.portfolioItems;
    return withoutPortfolioBuilder
      ? items.filter(({ accountCategory }) => accountCategory !== AccountCategory.PORTFOLIO_BUILDER)
      : items;
  }

  cashAccountDropDownList(_withDescription?: boolean): readonly AccountItem[] {
    return this.lists.cashAccountItems;
  }

  getPortfolioCategoryByCashAccount(
    cashAccountNumber: string,
  ): readonly { readonly secAccNumber: string; readonly accCategory: AccountCategory | undefined }[] {
    const isAll = cashAccountNumber === String(AllOption.All);
    const portfolios = isAll ? this.portfolioList : (this.cashAccountMap.get(cashAccountNumber) ?? []);
    return portfolios.map(({ securityAccountNumber: secAccNumber, accountCategory: accCategory }) => ({
      secAccNumber,
      accCategory,
    }));
  }

  /** Numbers of the portfolios that settle through the cash account. */
  getPortfoliosByCashAccount(cashAccountNumber: string): readonly string[] {
    return (this.cashAccountMap.get(cashAccountNumber) ?? []).map(portfolio => portfolio.securityAccountNumber);
  }

  /** The next order must come with the trading password. */
  shouldValidateTradingPassword(_isMobile?: boolean): boolean {
    switch (this.level2AuthType) {
      case Level2AuthMode.ALWAYS:
        return true;
      case Level2AuthMode.ONCE:
        return !this.tradingPasswordValidated;
      default:
        return false;
    }
  }

  /** The password is asked for only once a session, which the screen says beside it. */
  shouldPasswordHintShown(_isMobile?: boolean): boolean {
    return this.level2AuthType === Level2AuthMode.ONCE;
  }

  /** Forgets the customer, also what his record told beyond the fields that have a start value. */
  clearEntity(): void {
    const unset = Object.fromEntries(Object.keys(this).map(name => [name, undefined]));
    Object.assign(this, unset, tradeUserFields());
    this.institutionalData = null;
    this.#lists = NO_LISTS; // or the accounts of who has left stay in memory
  }

  private itemsOf(tradingOnly: boolean, category: AccountCategory | undefined): readonly AccountItem[] {
    return this.portfolioList.filter(portfolioFilter(tradingOnly, category)).map(portfolioItem);
  }

  private get lists(): PortfolioLists {
    const { portfolioList: source } = this;
    if (this.#lists.source !== source) this.#lists = { source, ...arrangePortfolios(source) };
    return this.#lists;
  }
}

function portfolioFilter(
  tradingOnly: boolean,
  category: AccountCategory | undefined,
): (portfolio: PortfolioRecord) => boolean {
  if (tradingOnly) return portfolio => !isManaged(portfolio);
  if (category === AccountCategory.INVESTMENT) return isManaged;
  if (category === AccountCategory.PORTFOLIO_BUILDER) return isCategory(category);
  return () => false;
}
