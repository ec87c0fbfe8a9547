import { computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { filter, scan } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TradeRequests } from '@protocol/trade/requests';
import { FeatureConfig } from '@app/config/feature-config';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderQuestion } from '@app/stores/trading/tickets/order-question';

/** What the charges of an order hang on. */
type ChargedOrder = Readonly<Record<string, string | number | null | undefined>>;

/**
 * Asks what an order costs on top, anew for whatever changes that, and writes it into the order. Charges of other figures,
 * or of before the line broke, are forgotten at once.
 */
export class AskedCharges {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly question = new OrderQuestion(TradeRequests.OrderCommision, ({ commission, vat, stampDuty }) => {
    const isFree = this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.StampDutyFee);
    Object.assign(this.order(), { commission, vat, stampDuty: isFree ? 0 : stampDuty });
  });

  constructor(
    private readonly order: () => OrderTicketEntity,
    charged: () => ChargedOrder | undefined,
  ) {
    // Whatever is written into the order wakes its readers, the charges too: only what they hang on counts.
    const asked = computed(charged, { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) });
    const logins = countTradeLogins();
    effect(onCleanup => {
      logins();
      const record = asked();
      untracked(() => {
        this.forget();
      });
      if (!record) return;
      const timer = setTimeout(() => {
        void this.question.ask(record);
      }, TimeIntervals.FiveHundredMSeconds);
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
  }

  private forget(): void {
    this.question.forget();
    Object.assign(this.order(), { commission: undefined, vat: undefined, stampDuty: undefined });
  }
}

function countTradeLogins() {
  const logins = inject(DataService).loggedIn$.pipe(
    filter(channel => channel === Channels.Trade),
    scan(count => count + 1, 0),
  );
  return toSignal(logins, { initialValue: 0 });
}
