import { inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { RequestRecord } from '@app/core/trade/request-values';
import { Change, ChangeOutcome, settledChange } from '@app/stores/trading/submission/change';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Hands a signature to the brokerage, one exchange after the other. Only what it has confirmed counts as signed. */
export class AgreementSignature {
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly exchange = signal('');
  private readonly texts = { name: this.exchange, refused: 'AGREEMENT_NOT_TAKEN' } as const;
  /** The exchange gets no signature without the form that belongs to it. */
  private readonly filing = new Change({ ...this.texts, unknown: this.texts.refused });
  private readonly signing = new Change({ ...this.texts, accepted: 'AGREEMENT_TAKEN' });

  readonly isSending = signal(false);
  readonly signed = signal<readonly string[]>([]);
  /** The customer wanted to sign, and an exchange has no signature yet. */
  readonly hasFailed = signal(false);

  async sign(exgList: readonly string[], recordOf: (exchange: string) => RequestRecord): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    this.hasFailed.set(false);
    for (const exchange of exgList) {
      if (this.signed().includes(exchange)) continue;
      const outcome = await this.record(exchange, recordOf(exchange));
      if (!outcome) break;
      if (outcome.kind !== 'accepted') this.hasFailed.set(true);
      if (outcome.kind === 'unknown') break; // the others would wait in vain too
    }
    this.isSending.set(false);
  }

  private async record(exchange: string, form: RequestRecord): Promise<ChangeOutcome | undefined> {
    this.exchange.set(exchange);
    const filed = await this.filing.send(TradeRequests.ExchangeAgreementNYSE, form);
    // Not every brokerage answers it.
    if (filed?.kind !== 'accepted' && filed?.kind !== 'unknown') return filed;
    const customerNumber = this.tradeUserDataStore.userEntity.userId;
    const agreement = { exchange, customerNumber, agreedExchangeTermsAndCond: 1 };
    const outcome = await this.signing.send(TradeRequests.ExchangeAgreement, agreement);
    const taken = settledChange(outcome).then(settled => {
      if (settled?.kind !== 'accepted') return;
      this.tradeUserDataStore.noteSignature(exchange);
      this.signed.update(signed => [...new Set([...signed, exchange])]);
    });
    if (outcome?.kind !== 'unknown') await taken;
    return outcome;
  }
}
