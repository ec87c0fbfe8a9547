import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OrderDetailRequestKind } from '@app/constants/order-tickets';
import { OrderEntityAnswer, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

/** Asks the back end about an order that is still changing: only the answer to the latest question counts. */
export class OrderQuestion {
  private latest: string | undefined;

  constructor(kind: OrderDetailRequestKind, take: (data: OrderEntityAnswer['data']) => void) {
    const answers = inject(TradeStreamingResponseHandler).orderEntityStream$.pipe(takeUntilDestroyed());
    answers.subscribe(({ type, data, clientRequestId }) => {
      if (type === kind && clientRequestId !== undefined && clientRequestId === this.latest) take(data);
    });
  }

  ask(send: (clientRequestId: string) => void): void {
    this.latest = crypto.randomUUID();
    send(this.latest);
  }

  forget(): void {
    this.latest = undefined;
  }
}
