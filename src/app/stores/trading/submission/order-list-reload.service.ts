import { Injectable, computed, inject, signal } from '@angular/core';
import { filter, firstValueFrom, map, merge, mergeMap, takeUntil, timer } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { InquiryAnswer, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';

/** Asks for the list of today's orders until it comes, also when the line is lost meanwhile. */
@Injectable({ providedIn: 'root' })
export class OrderListReload {
  private readonly dataService = inject(DataService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private readonly reloads = signal(0);
  readonly isAwaited = computed(() => this.reloads() > 0);

  /** The orders of all portfolios; nothing when the customer has left. */
  async load(): Promise<readonly OrderRecord[] | undefined> {
    this.reloads.update(count => count + 1);
    const isBack = this.dataService.loggedIn$.pipe(filter(channel => channel === Channels.Trade));
    const list = merge(timer(0, TimeIntervals.OrderStatusUpdateWaitPeriod), isBack).pipe(
      mergeMap(() => this.ask()),
      filter(answer => answer?.kind === 'answered'),
      map(({ data }) => recordsOf(data['orderList'], isOrderRecord)),
      takeUntil(this.sessionEndService.ended),
    );
    const orders = await firstValueFrom(list, { defaultValue: undefined });
    this.reloads.update(count => count - 1);
    return orders;
  }

  private async ask(): Promise<InquiryAnswer | undefined> {
    const accounts = this.tradeUserDataStore.getSecurityAccountList();
    const outcome = await this.tradeInquiries.ask(TradeRequests.OrderListV3, accounts);
    return outcome?.kind === 'silent' ? outcome.late : outcome;
  }
}
