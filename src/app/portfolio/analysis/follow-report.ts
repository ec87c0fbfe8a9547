import { Signal, computed, inject, untracked } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeRequestValues } from '@app/core/trade/request-values';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { ReportRequest } from '@app/stores/trading/advanced-portfolio/take-reports';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

export interface FollowedReport {
  /** The store holds it while this is "there". */
  readonly state: Signal<DataState>;
  readonly load: () => void;
}

/**
 * Asks for a report when the widget appears, when something else is wished for, and when the holdings or the cash have
 * changed. To be called in a field initialiser.
 */
export function followReport<R extends ReportRequest>(request: R, wish: () => TradeRequestValues<R>): FollowedReport {
  const reports = inject(PortfolioReports);
  const wished = computed(wish, { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) });
  const load = () => void reports.load(request, ...untracked(wished));
  whileInView(() => {
    wished();
    untracked(load);
  });
  whileInView(release => {
    if (!reports.isOutdated(request)) return;
    // A trade changes holdings and cash one after the other, and a login brings all of them
    const timer = setTimeout(load, TimeIntervals.ThreeHundredMSeconds);
    release(() => {
      clearTimeout(timer);
    });
  });
  return { state: computed(() => reports.stateOf(request)), load };
}
