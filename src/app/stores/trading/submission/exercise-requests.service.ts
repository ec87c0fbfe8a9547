import { Injectable, computed, inject, signal } from '@angular/core';
import { Observable } from 'rxjs';
import { ExerciseStatus } from '@protocol/codes/options';
import { ExerciseRecord } from '@protocol/trade/history-records';
import { isExerciseRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { generateKeyWithPipe } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { OrderEntity } from '../orders/order-entity';
import { InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { ListReload } from './list-reload';
import { SettledOutcome } from './order-outcome';
import { injectTurns } from './turns';

/** Whose contracts are exercised. */
export type HeldContract = Pick<OrderEntity, 'exchangeCode' | 'orderQuantity' | 'securityAccountNumber' | 'symbolCode'>;

/** What the list says before a request is sent: why the request must not leave, or how to find it later. */
export type ExerciseOutlook =
  | { readonly hindrance: SettledOutcome }
  | {
      readonly find: (answer: Observable<unknown>) => Promise<SettledOutcome | undefined>;
      /** The former one has arrived, as far as the list tells: under its id the brokerage would carry out nothing more. */
      readonly isOther: boolean;
    };

const failed: ReadonlySet<ExerciseStatus | undefined> = new Set([
  ExerciseStatus.ValidationFailed,
  ExerciseStatus.Rejected,
]);

/**
 * The customer's requests to exercise options. No list of orders holds them, and they have no ids. A request that
 * nobody has answered has arrived if the list holds one request more than before; the next request waits until that is
 * known.
 */
@Injectable({ providedIn: 'root' })
export class ExerciseRequests {
  private readonly inTurn = injectTurns('exercise');
  private readonly texts = injectTexts();
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  private readonly list = new ListReload((contract: HeldContract) => this.ask(contract));
  private readonly underWay = signal(0);
  /** True also for a request from a screen that the customer has left meanwhile. */
  readonly isUnsettled = computed(() => this.underWay() > 0 || this.list.isAwaited());
  /** How many requests there were, by contract, when the customer looked last. */
  private readonly known = new Map<string, number>();
  /** How many of the same size stood when the customer sent his last one, by contract and size. */
  private readonly standingBefore = new Map<string, number>();

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.known.clear();
      this.standingBefore.clear();
    });
  }

  /** To be called when the screen opens: requests that come into the list from now on were sent by another window. */
  async lookAround(contract: HeldContract): Promise<void> {
    const list = await this.ask(contract);
    if (list?.kind === 'answered') this.known.set(contractKey(contract), standing(requestsIn(list.data)));
  }

  /** Carries out one request after the other, also those of several windows. */
  async carryOut<T>(work: () => Promise<T>): Promise<T> {
    this.underWay.update(count => count + 1);
    return this.inTurn(work).finally(() => {
      this.underWay.update(count => count - 1);
    });
  }

  /** Nothing when the customer has left. */
  async lookAhead(contract: HeldContract): Promise<ExerciseOutlook | undefined> {
    const list = await this.ask(contract);
    if (!list) return undefined;
    if (this.list.isAwaited()) return hindrance(this.texts.MONEY_REQUEST_AWAITED);
    // If a refused list stopped the request, every option would expire. A silent brokerage may not hear the request
    // either.
    if (list.kind === 'refused' && !list.isUnsent) {
      return { find: () => Promise.resolve(this.unconfirmed()), isOther: false };
    }
    if (list.kind !== 'answered') return hindrance(undefined);
    const [key, before] = [contractKey(contract), requestsIn(list.data)];
    const isSentElsewhere = standing(before) > (this.known.get(key) ?? Infinity);
    this.known.set(key, standing(before));
    if (isSentElsewhere) return hindrance(this.texts.MONEY_SENT_ELSEWHERE);
    const alike = before.filter(likeOne(contract));
    const sizeKey = generateKeyWithPipe(key, contract.orderQuantity);
    const isOther = standing(alike) > (this.standingBefore.get(sizeKey) ?? 0);
    this.standingBefore.set(sizeKey, standing(alike));
    return { find: answer => this.find(contract, alike.length, answer), isOther };
  }

  /** The request has been accepted: the next request isn't taken for a repetition. */
  note(contract: HeldContract): void {
    const key = contractKey(contract);
    this.known.set(key, (this.known.get(key) ?? 0) + 1);
  }

  private async find(
    contract: HeldContract,
    countBefore: number,
    answer: Observable<unknown>,
  ): Promise<SettledOutcome | undefined> {
    const list = await this.list.load(answer, contract);
    if (!list) return undefined;
    if (list.kind !== 'answered') return this.unconfirmed();
    const requests = requestsIn(list.data).filter(likeOne(contract));
    if (requests.length <= countBefore) return { kind: 'notSent', reason: this.texts.MONEY_NOT_ARRIVED };
    // One of the requests that stand may be this one. If it were called refused, the customer would exercise twice.
    return standing(requests) ? { kind: 'accepted' } : { kind: 'refused', reason: '' };
  }

  private unconfirmed(): SettledOutcome {
    return { kind: 'notSent', reason: this.texts.MONEY_UNCONFIRMED };
  }

  private ask({ securityAccountNumber, symbolCode }: HeldContract): Promise<InquiryOutcome | undefined> {
    const { userId } = this.userEntity;
    const subject = { userId, securityAccountNumber, symbolCode };
    return this.tradeInquiries.ask(TradeRequests.OptionExerciseRequestlist, subject);
  }
}

export function isExercise({ orderSubmissionType }: Pick<OrderEntity, 'orderSubmissionType'>): boolean {
  return orderSubmissionType === OrderSubmissionType.OptionExercise;
}

function contractKey({ exchangeCode, securityAccountNumber, symbolCode }: HeldContract): string {
  return generateKeyWithPipe(securityAccountNumber, exchangeCode, symbolCode);
}

export function requestsIn(data: Readonly<Record<string, unknown>>): readonly ExerciseRecord[] {
  return recordsOf(data['orderList'], isExerciseRecord);
}

/** Records tell neither request nor time, but how many contracts were asked for. */
function likeOne({ orderQuantity }: HeldContract): (request: ExerciseRecord) => boolean {
  return ({ qty }) => !qty || qty === orderQuantity;
}

function standing(requests: readonly ExerciseRecord[]): number {
  return requests.filter(({ status }) => !failed.has(status)).length;
}

function hindrance(reason: string | undefined): ExerciseOutlook {
  return { hindrance: { kind: 'notSent', reason } };
}
