import { Directive, OnInit, Signal, computed, effect, inject, input, output, signal } from '@angular/core';
import { textOf } from '@protocol/json';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeFieldName } from '@protocol/trade/tags';
import { RequestRecord } from '@app/core/trade/request-values';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { AgreementAnswers, AgreementField, AnswerRecord } from './agreement-answers';
import { AgreementSignature } from './agreement-signature';

export interface AgreementResult {
  /** The customer has signed for all exchanges of the form, and the brokerage has it. */
  readonly agreed: boolean;
  readonly signed: readonly string[];
  /** He wanted to sign, and the brokerage has refused it or not answered. */
  readonly hasFailed: boolean;
}

/** Stands for what a record must have and a form doesn't ask. */
const BLANK = ' ';

/** A market data agreement: what it asks, and how that travels. Its text stands in `<app-agreement-frame [form]="this">`. */
@Directive()
export abstract class ExchangeAgreementFormBase implements OnInit {
  /** The exchanges that it is signed for. */
  readonly exgList = input.required<readonly string[]>();
  readonly feedLevel = input.required<PriceSubscriptionLevels>();
  readonly eventEmitter = output<AgreementResult>();

  readonly agreementForm = new AgreementAnswers();
  readonly signature = new AgreementSignature();
  readonly showsProblems = signal(false);
  abstract readonly fields: Signal<readonly AgreementField[]>;
  /** False as soon as an answer keeps the customer from signing; the form says why. */
  readonly eligibleToSubscribeExchange: Signal<boolean> = signal(true);

  /** Under which name of the record an answer travels. */
  protected abstract readonly answerNames: Readonly<Partial<Record<TradeFieldName, string>>>;
  protected readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly isSigned = computed(() => {
    const signed = this.signature.signed();
    return this.exgList().every(exchange => signed.includes(exchange));
  });

  constructor() {
    // An answer that comes late ends the form too.
    effect(() => {
      if (this.isSigned()) this.report(true);
    });
  }

  ngOnInit(): void {
    void this.recallAnswers();
  }

  /** False when something is still to be filled in. */
  onAgreeExchangeSubscription(): boolean {
    const isComplete = this.fields().every(field => !this.agreementForm.problemOf(field));
    this.showsProblems.set(!isComplete);
    if (isComplete && this.eligibleToSubscribeExchange()) {
      void this.signature.sign(this.exgList(), exchange => this.setReqData(exchange));
    }
    return isComplete;
  }

  decline(): void {
    this.report(false);
  }

  protected setReqData(exchange: string): RequestRecord {
    const shown = new Set(this.fields().map(({ name }) => name));
    const answers = Object.entries(this.answerNames)
      .filter(([, name]) => shown.has(name))
      .map(([field, name]) => [field, this.agreementForm.valueOf(name).trim()]);
    return {
      feedLevel: this.feedLevel(),
      customerNumber: this.userEntity.userId,
      exchange,
      lastName: BLANK,
      addressLine2: BLANK,
      ...(Object.fromEntries(answers) as RequestRecord),
    };
  }

  /** The answers in a record that was signed before; it may hold some of them or none. */
  protected onExchangeSubDataUpdate(record: TradeRecord): AnswerRecord {
    const answers = Object.entries(this.answerNames).map(([field, name]) => [name, textOf(record[field]).trim()]);
    return Object.fromEntries(answers) as AnswerRecord;
  }

  private async recallAnswers(): Promise<void> {
    const [exchange] = this.exgList();
    const outcome = await this.tradeInquiries.ask(TradeRequests.ExchangeSubscription, { exchange });
    if (outcome?.kind === 'answered') this.agreementForm.recall(this.onExchangeSubDataUpdate(outcome.data));
  }

  private report(agreed: boolean): void {
    const { hasFailed, signed } = this.signature;
    this.eventEmitter.emit({ agreed, signed: signed(), hasFailed: hasFailed() });
  }
}
