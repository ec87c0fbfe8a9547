import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { isAccountSummaryRecord, recordsOf } from '@protocol/trade/record-guards';
import { AccountSummaryRecord, PortfolioRecord } from '@protocol/trade/records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { AccountSummaryDetail } from '@app/config/account-summary-details';
import { groupBy } from '@app/core/collections/group-by';
import { formatNumber } from '@app/core/formatting/number-text';
import { FrameBatch } from '@app/core/live/frame-batch';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { convertAmount, toNumber } from '../money/amounts';
import { TradeEnabledPortfolio } from '../orders/order-fields';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { portfolioItem } from '../user/portfolio-lists';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import {
  AccountSummaryEntity,
  burdenFields,
  cashFields,
  isEmptyAccount,
  isSameCashAccount,
} from './account-summary-entity';
import { DetailLists, DetailRow, derivativeDetailList, marginDetailList } from './detail-rows';
import { HoldingSummaries, noHoldings } from './holding-summaries';
import { TreasurySavings } from './treasury-savings.service';
import {
  CashSums,
  Valuation,
  ValuationSources,
  billsOf,
  buyingPowerOf,
  buyingPowerOfAll,
  cashSums,
  isAll,
  movableCashOf,
  netWorthOfAll,
  netWorthOfCashAccount,
  selectedValuation,
  totalValuation,
} from './valuation';

/** What managed portfolios hold, or what all others do. */
export type HeldKind = 'regular' | 'managed';

/** Keeps the cash, the buying power and the margin of the customer's accounts, and adds up what he owns. */
@Injectable({ providedIn: 'root' })
export class AccountSummaryDataStore extends BaseTradeDataStore {
  private static instance: AccountSummaryDataStore | undefined;

  /** By security account. */
  readonly accountSummaryList = new Map<string, AccountSummaryEntity>();
  /** Starts with an empty record, so that a screen draws itself at once; then 1 after each update. */
  readonly $dataLoaded = new BehaviorSubject<number | object>({});
  defaultSecurityAccNumber = '';
  /** The net worth that was computed last over all accounts. */
  selectedCashAccNW = 0;

  /** The stores of holdings put themselves here when they are created. */
  portfolioDataStore: HoldingSummaries = noHoldings;
  wealthPortfolioDataStore: HoldingSummaries = noHoldings;

  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly treasurySavings = inject(TreasurySavings);
  /** Read with every answer, so that computations follow accounts that come later. */
  private readonly updates = signal(0);

  constructor() {
    super();
    AccountSummaryDataStore.instance = this;
    const answers = { group: TradeMetaGroups.Inquiry, types: [InquiryResponseTypes.BuyingPower] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, ({ data }) => {
      this.updateAccountSummaryList(recordsOf(data['buyingPowerList'], isAccountSummaryRecord));
    });
    inject(SessionEndService).onEnd(() => {
      this.resetDataStores(true);
    });
  }

  /** For code that is not built by injection. */
  static getInstance(): AccountSummaryDataStore {
    if (!AccountSummaryDataStore.instance) throw new Error('The account summary store has not been created yet');
    return AccountSummaryDataStore.instance;
  }

  /** The same entities by the number of their cash account. */
  get cashAccountSummaryList(): ReadonlyMap<string, readonly AccountSummaryEntity[]> {
    this.updates();
    return groupBy(this.accountSummaryList.values(), ({ cashAccountNumber }) => cashAccountNumber);
  }

  getDataLoadedObserver(): Observable<number | object> {
    return this.$dataLoaded;
  }

  getAccount(securityAccountNumber: string): AccountSummaryEntity | undefined {
    this.updates();
    return this.accountSummaryList.get(securityAccountNumber);
  }

  updateAccountSummaryList(records: readonly AccountSummaryRecord[] | undefined): void {
    if (!records?.length) return;
    for (const record of records) this.takeSummary(record);
    this.publish(1);
  }

  /** For how much the portfolio, or the customer as a whole ("ALL"), can buy. */
  getBuyingPowerRawValue(portfolio: string, currency: string): number {
    if (isAll(portfolio)) {
      return buyingPowerOfAll(this.sources, this.getAccount(this.defaultSecurityAccNumber), currency);
    }
    const summary = this.getAccount(portfolio);
    return summary ? this.exchangeRateDataStore.purchaseFor(buyingPowerOf(summary), currency, summary.currency) : 0;
  }

  /** Never rounded up: whoever spends more than that is refused. */
  getBuyingPowerDispValue(portfolio: string, currency: string, _withGrouping?: boolean): string {
    const power = this.canConvertCash(portfolio, currency) ? this.getBuyingPowerRawValue(portfolio, currency) : NaN;
    return formatNumber(power, this.priceHelperService.getDecimalPlacesFromCurrency(currency), false, true);
  }

  /** The portfolios as tickets need them: with what each can buy for, in the currency of its cash account. */
  withBuyingPower(portfolios: readonly PortfolioRecord[]): readonly TradeEnabledPortfolio[] {
    return portfolios.map(portfolio => {
      const summary = this.getAccount(portfolio.securityAccountNumber);
      return { ...portfolio, buyingPower: summary?.buyingPower, buyingPowerCurrency: summary?.currency };
    });
  }

  /** The entries of a select box, each with what it can buy for. */
  portfolioItems(portfolios: readonly PortfolioRecord[]) {
    return portfolios.map(portfolio => {
      const summary = this.getAccount(portfolio.securityAccountNumber);
      const note = summary ? this.priceHelperService.moneyText(buyingPowerOf(summary), summary.currency) : '';
      return { ...portfolioItem(portfolio), note };
    });
  }

  getTotalValuation(currency: string): Valuation {
    return totalValuation(this.sources, currency);
  }

  getSelectedPortfolioValuation(portfolio: string, currency: string): Valuation {
    return selectedValuation(this.sources, portfolio, currency);
  }

  /** What there is of cash, what is held back of it and what can leave. */
  getCashSums(portfolio: string, currency: string): CashSums {
    return cashSums(this.sources, portfolio, currency);
  }

  /** What can go to another account. */
  getMovableCash(portfolio: string, currency: string): number {
    return movableCashOf(this.sources, portfolio, currency, this.tradeUserDataStore.userEntity);
  }

  /** Whether there is a rate for the cash of a portfolio, or of all of them ("ALL"). */
  canConvertCash(portfolio: string, currency: string): boolean {
    const shown = this.sources.summaries.filter(
      ({ securityAccountNumber }) => isAll(portfolio) || securityAccountNumber === portfolio,
    );
    const hasRate = (from: string) => !from || this.exchangeRateDataStore.hasRate(currency, from);
    return shown.every(summary => hasRate(summary.currency) || isEmptyAccount(summary));
  }

  /** The same for everything that the customer owns. */
  canConvertAll(portfolio: string, currency: string): boolean {
    const kinds = ['regular', 'managed'] as const;
    return (
      this.canConvertCash(portfolio, currency) &&
      this.canConvertSavings(portfolio, currency) &&
      kinds.every(kind => this.canConvertHeld(kind, portfolio, currency))
    );
  }

  canConvertHeld(kind: HeldKind, portfolio: string, currency: string): boolean {
    return this.sources[kind].canConvert(portfolio, currency);
  }

  /** Of treasury bills. */
  canConvertSavings(portfolio: string, currency: string): boolean {
    return billsOf(this.sources, portfolio).every(
      ({ currency: from }) => !from || this.exchangeRateDataStore.hasRate(currency, from),
    );
  }

  /**
   * Of a cash account with all that is held through it, or of everything ("ALL"). Where accounts in several currencies have
   * one number, `accountCurrency` names the one.
   */
  getAccountNetWorth(cashAccountNumber: string, currency: string, accountCurrency?: string): number {
    if (isAll(cashAccountNumber)) return (this.selectedCashAccNW = netWorthOfAll(this.sources, currency));
    const isMeant = (own: string | undefined) => accountCurrency === undefined || own === accountCurrency;
    const cash = this.summariesOf(cashAccountNumber).filter(summary => isMeant(summary.currency));
    const portfolios = this.tradeUserDataStore.userEntity.cashAccountMap.get(cashAccountNumber) ?? [];
    const own = portfolios.filter(({ cashAccountCurrency }) => isMeant(cashAccountCurrency));
    return netWorthOfCashAccount(this.sources, cash, own, currency);
  }

  getMarginAccountSummary(
    portfolio: string,
    record: PortfolioRecord,
    currency: string,
    override?: DetailLists,
  ): readonly DetailRow[] | undefined {
    return isAll(portfolio) ? undefined : this.detailRows(portfolio, marginDetailList(record, override), currency);
  }

  getDerivativeMarginAccountSummary(
    portfolio: string,
    record: PortfolioRecord,
    currency: string,
  ): readonly DetailRow[] | undefined {
    return isAll(portfolio) ? undefined : this.detailRows(portfolio, derivativeDetailList(record), currency);
  }

  override resetDataStores(hard?: boolean): void {
    if (!hard) return;
    this.accountSummaryList.clear();
    this.defaultSecurityAccNumber = '';
    this.selectedCashAccNW = 0;
    this.publish({});
  }

  private publish(notice: number | object): void {
    this.updates.update(count => count + 1);
    this.$dataLoaded.next(notice);
  }

  private get sources(): ValuationSources {
    this.updates();
    return {
      summaries: [...this.accountSummaryList.values()],
      portfolios: this.tradeUserDataStore.userEntity.portfolioMap,
      regular: this.portfolioDataStore,
      managed: this.wealthPortfolioDataStore,
      bills: this.treasurySavings.bills(),
      convert: this.convert,
    };
  }

  private readonly convert = (amount: number, fromCurrency: string, toCurrency: string): number =>
    convertAmount(amount, this.exchangeRateDataStore.getCurrencyRate(toCurrency, fromCurrency));

  private takeSummary(told: AccountSummaryRecord): void {
    const record = { ...burdenFields(), ...told };
    const { securityAccountNumber } = record;
    if (record.isDefault) this.defaultSecurityAccNumber = securityAccountNumber;
    const summary = this.accountSummaryList.get(securityAccountNumber) ?? this.createSummary(record);
    summary.setValues(record);
    this.accountSummaryList.set(securityAccountNumber, summary);
    const cash = cashOf(record);
    for (const sharing of this.sharing(summary)) {
      Object.assign(sharing, cash);
      this.frameBatch.add(sharing);
      this.treasurySavings.noteBalance(sharing.securityAccountNumber, sharing.balance);
    }
  }

  /** With what is known of its cash account: the record may tell only a part. */
  private createSummary({ securityAccountNumber, ...record }: AccountSummaryRecord): AccountSummaryEntity {
    const portfolio = this.tradeUserDataStore.userEntity.portfolioMap.get(securityAccountNumber);
    const cashAccountNumber = record.cashAccountNumber ?? portfolio?.cashAccountNumber ?? '';
    const currency = record.currency ?? portfolio?.cashAccountCurrency ?? '';
    const own = { securityAccountNumber, cashAccountNumber, currency };
    const [sharing] = this.sharing(new AccountSummaryEntity(own));
    return new AccountSummaryEntity({ ...own, ...(sharing && cashOf(sharing)) });
  }

  /** All that settle through its cash account. */
  private sharing(summary: AccountSummaryEntity): readonly AccountSummaryEntity[] {
    return this.summariesOf(summary.cashAccountNumber).filter(other => isSameCashAccount(other, summary));
  }

  private summariesOf(cashAccountNumber: string): readonly AccountSummaryEntity[] {
    return this.cashAccountSummaryList.get(cashAccountNumber) ?? [];
  }

  private detailRows(
    portfolio: string,
    details: readonly AccountSummaryDetail[] | undefined,
    currency: string,
  ): readonly DetailRow[] | undefined {
    const summary = this.getAccount(portfolio);
    if (!details || !summary) return undefined;
    const hasRate = this.canConvertCash(portfolio, currency);
    return details.map(({ field, lanKey, isPercentage }) => {
      const amount = toNumber(summary[field]);
      const converted = hasRate ? this.convert(amount, summary.currency, currency) : NaN;
      return {
        property: this.texts[lanKey] ?? lanKey,
        value: isPercentage ? amount : converted,
        isNumber: true,
        isPercentage,
        trimDecimalCondition: false,
      };
    });
  }
}

/** What the record tells of the cash account. Money that it doesn't tell has not changed. */
function cashOf(record: Partial<ReturnType<typeof cashFields>>): object {
  const names = Object.keys(cashFields()) as (keyof ReturnType<typeof cashFields>)[];
  return Object.fromEntries(names.filter(name => record[name] !== undefined).map(name => [name, record[name]]));
}
