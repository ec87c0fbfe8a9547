import { Injectable, inject } from '@angular/core';
import { PortfolioDraftAnswer } from '@protocol/services/advisory-records';
import { signalFields } from '@app/core/platform/signal-fields';
import { SessionEndService } from '@app/core/events/session-end.service';

export type DraftKind = 'conventional' | 'sharia';

export interface PortfolioDraft extends PortfolioDraftAnswer {
  readonly draftPortfolioId: number;
}

/** What a draft was made from, to open that step again. */
export interface DraftOrigin {
  readonly name: string;
  readonly kind: DraftKind;
  readonly address: string;
}

const creationFields = () => ({
  /** The draft that was made last; nothing once it has become a portfolio. */
  hpCreateResponseData: undefined as PortfolioDraft | undefined,
  origin: undefined as DraftOrigin | undefined,
  /** What the customer means to invest. */
  investmentAmount: undefined as number | undefined,
});

/** Carries the draft of a portfolio from step to step, until it is ordered, kept as virtual, or the session ends. */
@Injectable({ providedIn: 'root' })
export class InvestmentDataService extends signalFields(creationFields) {
  constructor() {
    super();
    inject(SessionEndService).onEnd(() => {
      this.clearStore();
    });
  }

  clearStore(): void {
    Object.assign(this, creationFields());
  }
}
