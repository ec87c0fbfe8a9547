import { Injectable, inject } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { SessionEndService } from '../events/session-end.service';

/** The ids of all orders that the back end has told of since the login. */
@Injectable({ providedIn: 'root' })
export class KnownOrders {
  private readonly ids = new Set<string>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.ids.clear();
    });
  }

  note({ orderDetail, orderList }: TradeRecord): void {
    for (const { clientOrderId } of recordsOf([orderDetail, orderList].flat(), isOrderRecord)) {
      this.ids.add(clientOrderId);
    }
  }

  /** As they are now: orders that come later don't appear in it. */
  snapshot(): ReadonlySet<string> {
    return new Set(this.ids);
  }
}
