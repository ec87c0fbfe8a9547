import { Signal, computed, inject, signal, untracked } from '@angular/core';
import { OrderOrExecution, ProfitLossFilter } from '@protocol/codes/reports';
import { isClosedPositionRecord, recordsOf } from '@protocol/trade/record-guards';
import { UserState } from '@auth/user-state';
import { generateKey } from '@app/core/formatting/keys';
import { ListFilterConstant } from '@app/constants/filters';
import { closedPositionsRequest } from '@app/stores/trading/advanced-portfolio/closed-positions-request';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DaySpan, wireDay } from '@app/widget-framework/shared-controls/day-span';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

interface Closing {
  readonly days: string;
  readonly orders: ReadonlySet<string>;
}

/**
 * Symbols and numbers, by `generateKey`, of the orders that have closed something in a span of days, also without gain or
 * loss: only the list of closed positions tells it. The number alone isn't enough: who exercises a call closes that, and
 * buys the share. Nothing as long as that list isn't known. To be called in a field initialiser.
 */
export function closingOrders(span: () => DaySpan): Signal<ReadonlySet<string> | undefined> {
  const inquiry = new LatestInquiry();
  const request = closedPositionsRequest(UserState.getInstance().customisation);
  const { owned } = inject(PortfolioReports);
  const { userEntity } = inject(TradeUserDataStore);
  const closing = signal<Closing | undefined>(undefined);
  const load = async (wished: DaySpan) => {
    const days = daysOf(wished);
    const [fromDate, toDate] = days;
    const data = await inquiry.ask(request, {
      userId: userEntity.userId,
      portfolioID: ListFilterConstant.All,
      fromDate,
      toDate,
      symbolCode: '',
      profitLossFilter: ProfitLossFilter.All,
      orderOrExecution: OrderOrExecution.Order,
    });
    const closed = recordsOf(data?.['closedPositionList'], isClosedPositionRecord);
    const orders = new Set(
      closed.flatMap(({ exchange, symbol, qmdOrderNo }) =>
        qmdOrderNo ? generateKey(exchange, symbol, qmdOrderNo) : [],
      ),
    );
    if (data) closing.set({ days: days.join(), orders });
  };
  whileInView(() => {
    owned(); // another sale closes something too
    const wished = span();
    untracked(() => void load(wished));
  });
  return computed(() => {
    const answer = inquiry.state();
    const isRefused = answer !== 'awaited' && answer.kind === 'refused';
    const known = closing();
    return !isRefused && known?.days === daysOf(span()).join() ? known.orders : undefined;
  });
}

function daysOf({ fromDate, toDate }: DaySpan): readonly [from: string, to: string] {
  return [wireDay(fromDate), wireDay(toDate)];
}
