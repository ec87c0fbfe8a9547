import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { recordsIn } from '@protocol/price/answer-sections';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { RecurringPaymentRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import { WidgetTypes } from '@app/config/views/widget-types';
import { TradeBackends } from '@app/constants/connections';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeService } from '@app/core/trade/trade.service';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

/** Who has no entry for them may see his payments. */
const ENTITLEMENT = `${WidgetTypes.RequestsRibbonTab}|${WidgetTypes.RecurringPayments}`;

/** The customer's standing orders to buy a product for the same amount again and again. */
@Injectable({ providedIn: 'root' })
export class RecurringPaymentDataStore extends BaseTradeDataStore {
  private readonly entitlementService = inject(EntitlementService);
  private readonly tradeService = inject(TradeService);
  private readonly payments = signal<readonly RecurringPaymentRecord[]>([]);
  private readonly loaded = new BehaviorSubject(false);

  constructor() {
    super();
    const answers = {
      group: TradeMetaGroups.AdminService,
      types: [AdminServiceResponseTypes.GetRecurringPaymentExists],
    };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, ({ data }) => {
      this.updateRecurringPayments(data['recurringPaymentList']);
    });
    inject(SessionEndService).onEnd(() => {
      this.resetDataStores(true);
    });
  }

  get recurringPaymentList(): readonly RecurringPaymentRecord[] {
    return this.payments();
  }

  get isEntitled(): boolean {
    return !this.entitlementService.isRefused(ENTITLEMENT);
  }

  /** True once the payments are there, and again each time they have been loaded anew. */
  getdataLoadedRecurringObserver(): Observable<boolean> {
    return this.loaded;
  }

  checkRecurrentAvailableForSymbol(exchangeCode: string, symbolCode: string): RecurringPaymentRecord | undefined {
    return this.payments().find(({ exchange, symbol }) => exchange === exchangeCode && symbol === symbolCode);
  }

  /** The customer has a payment for the product that he may look at. */
  isShownForSymbol({ exchangeCode, symbolCode }: SymbolReference): boolean {
    return this.isEntitled && this.checkRecurrentAvailableForSymbol(exchangeCode, symbolCode) !== undefined;
  }

  /** For lists of products, whose menus lead to the payments. */
  ensureLoaded(): void {
    if (!this.loaded.value && this.isEntitled) this.getRecurringSubscriptionData();
  }

  /** Asks the back end for the list, which changes with every payment that is set up or cancelled. */
  getRecurringSubscriptionData(): void {
    this.tradeService.sendToTrade(TradeRequests.GetRecurringPaymentExists, TradeBackends.TRS);
  }

  override resetDataStores(hard?: boolean): void {
    if (!hard) return;
    this.payments.set([]);
    this.loaded.next(false);
  }

  /** An answer without a list is a failure, which says nothing about the payments. */
  private updateRecurringPayments(list: unknown): void {
    if (!Array.isArray(list)) return;
    this.payments.set(recordsIn<RecurringPaymentRecord>(list));
    this.loaded.next(true);
  }
}
