import { Injectable, Injector, inject, runInInjectionContext } from '@angular/core';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { PasswordPolicyScope } from '@protocol/codes/passwords';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { MasterDataVersionRecord } from '@protocol/trade/user-record';
import { UserState } from '@auth/user-state';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { PriceStreamingResponseHandler } from '../../market-data/response-handler/price-streaming-response-handler';
import { AccountInquiries } from '../accounts/account-inquiries.service';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { MASTER_DATA_CATEGORY } from '../master-data/master-data-file';
import { TradeMasterDataStore } from '../master-data/trade-master-data-store';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { RecurringPaymentDataStore } from '../recurring-payments/recurring-payment-data-store';
import { LatestInquiry } from '../response-handler/latest-inquiry';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { MarginableSymbols } from '../rules/marginable-symbols.service';
import { allCategories } from '../rules/request-lists';
import { TradeRequestDataStore } from '../trade-requests/trade-request-data-store';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { UntoldHoldings } from './untold-holdings.service';

/** Files that wait on the device for whoever needs them; the rules are kept by the store that applies them. */
const keptFiles: Readonly<Partial<Record<TradeMasterDataTypes, CacheKeys>>> = {
  [TradeMasterDataTypes.MarginableSymbols]: CacheKeys.marginableSymbols,
  [TradeMasterDataTypes.MasterData]: CacheKeys.masterData,
  [TradeMasterDataTypes.TPlusZeroMaxQuantities]: CacheKeys.tPlusZeroMaxQuantities,
};

/** Asked for at each login where the back end doesn't tell which versions it has. */
const usedFiles: readonly MasterDataVersionRecord[] = [
  TradeMasterDataTypes.RuleList,
  TradeMasterDataTypes.ExchangeConfig,
  TradeMasterDataTypes.MarginableSymbols,
  TradeMasterDataTypes.MasterData,
].map(masterDataType => ({ masterDataType }));

/** Asks for what the screens need of the user who has just logged in. */
@Injectable({ providedIn: 'root' })
export class TradeSessionLoader {
  private readonly accountInquiries = inject(AccountInquiries);
  private readonly cacheService = inject(CacheService);
  private readonly injector = inject(Injector);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();
  /** What screens decide by is asked for until it is there, also after a lost line. */
  private readonly questions = new Map<string, LatestInquiry>();

  constructor() {
    // They take their answers by themselves, but must be there when these arrive.
    inject(PriceStreamingResponseHandler);
    inject(AccountSummaryDataStore);
    inject(ExchangeRateDataStore);
    inject(MarginableSymbols);
    inject(OrderListDataStore).doubts.subscribe(() => {
      this.askForOrders();
    });
    inject(PortfolioDataStore);
    inject(RecurringPaymentDataStore);
    inject(TradeMasterDataStore);
    inject(TradeRequestDataStore);
    inject(UntoldHoldings);
    inject(WealthPortfolioDataStore);
    const answers = { group: TradeMetaGroups.Inquiry, types: [InquiryResponseTypes.TradeMasterData] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, ({ data }) => {
      const token = keptFiles[data['masterDataType'] as TradeMasterDataTypes];
      const content = { data, version: data['version'] };
      if (token) void this.cacheService.put({ token, category: MASTER_DATA_CATEGORY, data: content });
    });
  }

  /** After a login: everything, what routes wait for first. */
  async load(): Promise<void> {
    const { userId, institutionId } = this.userState.getTradeDetails();
    this.ask(TradeRequests.InstitutionalData, institutionId);
    const files = await this.findChangedFiles();
    if (this.userState.getTradeDetails().userId !== userId) return; // he has left meanwhile
    for (const { masterDataType, version } of files) this.ask(TradeRequests.TradeMasterData, masterDataType, version);
    this.accountInquiries.load();
    this.askForOrders();
    this.ask(TradeRequests.GetRecurringPaymentExists);
    this.ask(TradeRequests.PasswordPolicy, PasswordPolicyScope.All);
  }

  /** After a lost line: what may have changed meanwhile. */
  reload(): void {
    this.askForOrders();
    this.accountInquiries.load();
  }

  private askForOrders(): void {
    this.ask(TradeRequests.OrderListV3, this.tradeUserDataStore.getSecurityAccountList(), allCategories);
  }

  /** The files of master data that the device lacks or has in another version. */
  private async findChangedFiles(): Promise<readonly MasterDataVersionRecord[]> {
    const { masterDataVersionList: list } = this.userState.getTradeDetails();
    await this.tradeUserDataStore.rulesRestored;
    if (!Array.isArray(list)) return usedFiles;
    const offered = list as MasterDataVersionRecord[];
    const held = await Promise.all(offered.map(({ masterDataType }) => this.heldVersion(masterDataType)));
    return offered.filter(({ version }, index) => held[index] !== version);
  }

  private async heldVersion(type: TradeMasterDataTypes): Promise<string | undefined> {
    const token = keptFiles[type];
    if (!token) return this.tradeUserDataStore.storedDataVersionMap.get(type);
    const file = await this.cacheService.find<{ version?: string }>({ token, category: MASTER_DATA_CATEGORY });
    return file?.version;
  }

  private ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): void {
    const key = JSON.stringify([request, request === TradeRequests.TradeMasterData && values[0]]);
    const question = this.questions.get(key) ?? runInInjectionContext(this.injector, () => new LatestInquiry(true));
    this.questions.set(key, question);
    void question.ask(request, ...values);
  }
}
