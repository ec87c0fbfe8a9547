import { Injectable, inject } from '@angular/core';
import { Subject, filter, map } from 'rxjs';
import { OrderStatus } from '@protocol/codes/orders';
import { ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import { OrderRecord } from '@protocol/trade/records';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { BuiltPortfolioNames } from '@app/stores/trading/orders/built-portfolio-names';
import { BUILT_PORTFOLIOS } from '@app/stores/trading/orders/order-symbol-names';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { isolate } from '@app/core/formatting/isolate';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { InvestmentDataService } from '../investment-data.service';

type Report = Partial<Pick<OrderRecord, 'orderStatus'>> & {
  readonly exchange?: string;
  readonly symbol?: string;
  readonly responseText?: string;
};

const ended: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.ORDER_COMPLED,
  OrderStatus.CANCELLED,
  OrderStatus.REJECTED,
]);

/** Follows orders for built portfolios until they are carried out, whichever screen is open by then. */
@Injectable({ providedIn: 'root' })
export class OrderedPortfolios {
  /** The number of a draft whose order has arrived at the brokerage. */
  readonly accepted = new Subject<string>();
  /** Of which the next list tells that they are sold: they are in it no more. */
  beingSold: readonly ManagedPortfolioRecord[] = [];

  private readonly builtPortfolioNames = inject(BuiltPortfolioNames);
  private readonly investmentDataStore = inject(InvestmentDataService);
  private readonly notificationService = inject(NotificationService);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly texts = injectTexts();
  /** Names by number, of those that may still change. */
  private readonly names = new Map<string, string>();
  private readonly arrived = new Set<string>();

  constructor() {
    this.sessionEndService.onEnd(() => {
      this.names.clear();
      this.arrived.clear();
      this.beingSold = [];
    });
    inject(OrderSubmissions).accepted.subscribe(({ exchangeCode, symbolCode }) => {
      if (exchangeCode === BUILT_PORTFOLIOS) this.arrive(symbolCode);
    });
    this.responseHandler
      .getOrderStatusStream()
      .pipe(
        map(({ data }) => data['orderDetail'] as Report | undefined),
        filter(order => order?.exchange === BUILT_PORTFOLIOS),
      )
      .subscribe(order => {
        const draftId = String(order?.symbol).split('.')[0] ?? '';
        if (order?.orderStatus && this.names.has(draftId)) this.take(draftId, order);
      });
  }

  /** To be called before the order leaves: its answer may be lost. */
  follow(draftId: string, name: string): void {
    this.names.set(draftId, name);
    this.builtPortfolioNames.keep(draftId, name);
  }

  private take(draftId: string, { orderStatus, responseText }: Report): void {
    // Its last step tells, and it may be sent again.
    if (orderStatus === OrderStatus.REJECTED && !this.arrived.has(draftId)) return;
    this.arrive(draftId);
    if (!ended.has(orderStatus)) return;
    const name = isolate(this.names.get(draftId) ?? '');
    this.names.delete(draftId);
    const { CREATE_ORDER_REJECTED, PORTF_BUILDER_REAL_MON_SUCCESS } = this.texts;
    if (orderStatus === OrderStatus.ORDER_COMPLED) this.tell(`${name}: ${PORTF_BUILDER_REAL_MON_SUCCESS}`, true);
    if (orderStatus !== OrderStatus.REJECTED) return;
    this.tell(`${CREATE_ORDER_REJECTED.replace('|ORDER|', () => name)} ${responseText ?? orderStatus}`, false);
  }

  /** What has been ordered is no draft any more. */
  private arrive(draftId: string): void {
    if (this.arrived.has(draftId)) return;
    this.arrived.add(draftId);
    const { hpCreateResponseData: draft } = this.investmentDataStore;
    if (String(draft?.draftPortfolioId) === draftId) this.investmentDataStore.clearStore();
    this.accepted.next(draftId);
  }

  private tell(data: string, isGood: boolean): void {
    const panelClass = isGood ? 'snack-success' : 'snack-fail';
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }
}
