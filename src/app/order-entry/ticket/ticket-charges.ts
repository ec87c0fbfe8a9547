import { Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MarginInstrumentKind } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { OrderDetailRequestKind } from '@app/constants/order-tickets';
import { TradeService } from '@app/core/trade/trade.service';
import { percentageOf, tidyAmount, toNumber } from '@app/stores/trading/money/amounts';
import { Charge } from '@app/stores/trading/orders/order-fields';
import {
  OrderEntityAnswer,
  TradeStreamingResponseHandler,
} from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { OrderEntityRegistry } from '../registry/order-entity-registry';
import { TicketOrder } from './ticket-order';

/** Asks what the order would cost. Only the answer to the latest question counts: older ones are for other figures. */
@Directive()
export abstract class TicketCharges extends TicketOrder {
  protected readonly tradeService = inject(TradeService);
  protected readonly tradeStreamingResponseHandler = inject(TradeStreamingResponseHandler);

  #feesRequest: string | undefined;
  #marginRequest: string | undefined;
  #buyingPowerRequest: string | undefined;

  constructor() {
    super();
    this.tradeStreamingResponseHandler.orderEntityStream$.pipe(takeUntilDestroyed()).subscribe(answer => {
      this.takeAnswer(answer);
    });
  }

  calculateCommission(): void {
    const order = this.orderEntity;
    const price = this.tradeHelperService.getReferencePrice(order);
    if (!this.canBeCharged(price)) return;
    const clientRequestId = crypto.randomUUID();
    this.#feesRequest = clientRequestId;
    this.becomeActive();
    this.tradeService.sendToTrade(TradeRequests.OrderCommision, TradeBackends.TRS, {
      securityAccountNumber: order.securityAccountNumber,
      symbolCode: order.symbolCode,
      orderPrice: tidyAmount(price / this.priceFactor),
      exchangeCode: order.exchangeCode,
      orderQuantity: order.orderQuantity,
      orderType: order.orderType,
      tradeSession: order.tradeSession,
      orderValue: order.orderVal,
      orderSide: order.side,
      clientRequestId,
    });
  }

  /** Orders on deposit block a margin in place of their value. */
  requestInitialMargin(): void {
    const order = this.orderEntity;
    const kind = this.marginKind;
    const orderPrice = this.tradeHelperService.getReferencePrice(order);
    if (!kind || !this.canBeCharged(orderPrice)) return;
    this.#marginRequest = crypto.randomUUID();
    this.becomeActive();
    const { securityAccountNumber, exchangeCode, symbolCode, side, orderQuantity, orderType } = order;
    const priced = { securityAccountNumber, exchangeCode, symbolCode, orderQuantity, orderPrice, orderType };
    this.tradeService.sendToTrade(
      TradeRequests.InitialMargin,
      TradeBackends.TRS,
      side ? { ...priced, side } : priced,
      kind,
      this.#marginRequest,
    );
  }

  /** Asks what can be bought on margin, where side, portfolio and symbol allow it. */
  validateMarginableBuyingPower(): void {
    const order = this.orderEntity;
    const { securityAccountNumber, exchangeCode, symbolCode, side, tradeEnabledPortfolioList } = order;
    const portfolio = tradeEnabledPortfolioList.find(entry => entry.securityAccountNumber === securityAccountNumber);
    order.marginableBuyingPower = null;
    this.#buyingPowerRequest = undefined;
    if (!this.tradeHelperService.isMarginEnabled(order, portfolio)) return;
    this.#buyingPowerRequest = crypto.randomUUID();
    this.tradeService.sendToTrade(TradeRequests.MarginableBuyingPower, TradeBackends.TRS, {
      securityAccountNumber,
      symbolCode,
      exchangeCode,
      orderSide: side,
      clientRequestId: this.#buyingPowerRequest,
    });
  }

  /** Charges of other figures must be neither shown nor confirmed. */
  protected clearFees(): void {
    this.#feesRequest = undefined;
    Object.assign(this.orderEntity, { commission: undefined, vat: undefined, stampDuty: undefined });
  }

  private get marginKind(): MarginInstrumentKind | undefined {
    const { isFutureOrder, isCFDOrder, isForexOrder, isSpotOrder } = this.orderEntity;
    if (isFutureOrder) return MarginInstrumentKind.Futures;
    if (isCFDOrder) return MarginInstrumentKind.CFD;
    if (isForexOrder) return MarginInstrumentKind.Forex;
    return isSpotOrder ? MarginInstrumentKind.SpotOrder : undefined;
  }

  /** What an order costs depends on who gives it. */
  private canBeCharged(price: number): boolean {
    const { securityAccountNumber, orderQuantity } = this.orderEntity;
    return !!securityAccountNumber && toNumber(orderQuantity) > 0 && price > 0;
  }

  private becomeActive(): void {
    const { orderTicketType } = this;
    if (this.enableFaceLift && orderTicketType !== undefined) {
      OrderEntityRegistry.activeOrderTicketType = orderTicketType;
    }
  }

  private takeAnswer({ type, data, clientRequestId }: OrderEntityAnswer): void {
    if (clientRequestId === undefined) return;
    if (type === OrderDetailRequestKind.OrderCommision && clientRequestId === this.#feesRequest) {
      const { commission, vat, stampDuty } = data as Readonly<Record<string, Charge>>;
      Object.assign(this.orderEntity, { commission, vat, stampDuty: this.stampDutyDisable ? 0 : stampDuty });
    }
    if (type === OrderDetailRequestKind.MarginableBuyingPower && clientRequestId === this.#buyingPowerRequest) {
      this.orderEntity.marginableBuyingPower = data;
    }
    if (type === OrderDetailRequestKind.InitialMargin && clientRequestId === this.#marginRequest) {
      this.takeMargin(toNumber(data['initalMarginBefore']), toNumber(data['initalMarginAfter']));
    }
  }

  private takeMargin(initialMarginBefore: number, initialMarginAfter: number): void {
    const initialMargin = tidyAmount(initialMarginAfter - initialMarginBefore);
    const initialMarginPercentage = percentageOf(initialMargin, toNumber(this.orderEntity.orderVal));
    Object.assign(this.orderEntity, {
      initialMargin,
      initialMarginPercentage,
      initialMarginBefore,
      initialMarginAfter,
    });
  }
}
