import { Injectable, inject, signal } from '@angular/core';
import { PortfolioAnalysisOption } from '@app/constants/portfolio';
import { SessionEndService } from '@app/core/events/session-end.service';

const { ChartPNL, FilterAll, FreqDaily } = PortfolioAnalysisOption;

/** Which trades the customer wants to see, and what of them is drawn. Stays until the session ends. */
@Injectable({ providedIn: 'root' })
export class TradeChoices {
  readonly selectedFilter = signal(FilterAll);
  /** Of the field by which the trades are filtered. */
  readonly chosenValue = signal<string | undefined>(undefined);
  readonly selectedChart = signal(ChartPNL);
  readonly selectedFrequency = signal(FreqDaily);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.selectedFilter.set(FilterAll);
      this.chosenValue.set(undefined);
      this.selectedChart.set(ChartPNL);
      this.selectedFrequency.set(FreqDaily);
    });
  }
}
