import { inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { RequestRecord } from '@app/core/trade/request-values';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Hands a signature to the brokerage, one exchange after the other. Only what it has confirmed counts as signed. */
export class AgreementSignature {
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  readonly isSending = signal(false);
  readonly signed = signal<readonly string[]>([]);
  /** Why an exchange has no signature yet, for the customer. */
  readonly problems = signal<readonly string[]>([]);

  async sign(exgList: readonly string[], recordOf: (exchange: string) => RequestRecord): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    this.problems.set([]);
    for (const exchange of exgList) {
      if (this.signed().includes(exchange)) continue;
      const outcome = await this.record(exchange, recordOf(exchange));
      if (!outcome) break;
      if (outcome.kind === 'answered') this.take(exchange);
      else this.problems.update(problems => [...problems, `${exchange}: ${outcome.reason}`]);
      if (outcome.kind === 'silent') break; // the others would wait in vain too
    }
    this.isSending.set(false);
  }

  /** The exchange gets no signature without the form that belongs to it. */
  private async record(exchange: string, form: RequestRecord): Promise<InquiryOutcome | undefined> {
    const { ExchangeAgreement, ExchangeAgreementNYSE } = TradeRequests;
    const filed = await this.tradeInquiries.ask(ExchangeAgreementNYSE, form);
    if (filed?.kind !== 'answered') return filed;
    const customerNumber = this.userEntity.userId;
    const agreement = { exchange, customerNumber, agreedExchangeTermsAndCond: 1 };
    const outcome = await this.tradeInquiries.ask(ExchangeAgreement, agreement);
    if (outcome?.kind === 'silent') {
      void outcome.late.then(answer => {
        if (answer?.kind === 'answered') this.take(exchange);
      });
    }
    return outcome;
  }

  private take(exchange: string): void {
    this.signed.update(signed => [...new Set([...signed, exchange])]);
  }
}
