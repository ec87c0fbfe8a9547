import { Injectable } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { AnsweredKind, CommonDataSections, readCommonData } from '@protocol/price/common-data-answers';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { AskedKinds } from './asked-kinds';
import { ParsedPriceAnswer } from './parsed-price-answer';

export type PriceAnswerHandler = (answer: ParsedPriceAnswer) => void;

/** An answer to a request for common data, with its sections in their own types. */
export type CommonDataAnswer<Kind extends AnsweredKind> = ParsedPriceAnswer & CommonDataSections<Kind>;

const none: readonly PriceAnswerHandler[] = [];

/** Who takes which answers of the price back end. Every store registers itself when it is created. */
@Injectable({ providedIn: 'root' })
export class PriceAnswerHandlers {
  private readonly byType = new Map<PriceMessageTypes, readonly PriceAnswerHandler[]>();
  private readonly asked = new AskedKinds();
  private readonly byKind = new Map<CommonDataRequestKind, readonly PriceAnswerHandler[]>();

  registerPriceHandler(types: PriceMessageTypes | readonly PriceMessageTypes[], handler: PriceAnswerHandler): void {
    for (const type of [types].flat()) this.byType.set(type, [...this.forType(type), handler]);
  }

  /** For the answers to common-data requests, which have one type and are told apart by their kind. */
  registerCommonDataHandler<Kind extends AnsweredKind>(
    kind: Kind,
    handler: (answer: CommonDataAnswer<Kind>) => void,
  ): void {
    const handle: PriceAnswerHandler = answer => {
      handler({ ...answer, ...readCommonData(kind, answer) });
    };
    this.byKind.set(kind, [...(this.byKind.get(kind) ?? none), handle]);
  }

  /** To be called with each request for common data. */
  noteQuestion(token: string, kind: CommonDataRequestKind): void {
    this.asked.note(token, kind);
  }

  find(answer: ParsedPriceAnswer): readonly PriceAnswerHandler[] {
    const ofType = this.forType(answer.MT);
    const kind = answer.MT === PriceMessageTypes.CommonDataRequest ? this.asked.kindOf(answer) : undefined;
    return kind === undefined ? ofType : [...ofType, ...(this.byKind.get(kind) ?? none)];
  }

  private forType(type: PriceMessageTypes): readonly PriceAnswerHandler[] {
    return this.byType.get(type) ?? none;
  }
}
