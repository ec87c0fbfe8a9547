import { Injectable } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { ParsedPriceAnswer } from './parsed-price-answer';

export type PriceAnswerHandler = (answer: ParsedPriceAnswer) => void;

const none: readonly PriceAnswerHandler[] = [];

/** Who takes which answers of the price back end. Every store registers itself when it is created. */
@Injectable({ providedIn: 'root' })
export class PriceAnswerHandlers {
  private readonly byType = new Map<PriceMessageTypes, readonly PriceAnswerHandler[]>();
  private readonly byKind = new Map<CommonDataRequestKind, readonly PriceAnswerHandler[]>();

  registerPriceHandler(types: PriceMessageTypes | readonly PriceMessageTypes[], handler: PriceAnswerHandler): void {
    for (const type of [types].flat()) this.byType.set(type, [...this.forType(type), handler]);
  }

  /** For the answers to common-data requests, which have one type and are told apart by their kind. */
  registerCommonDataHandler(
    kinds: CommonDataRequestKind | readonly CommonDataRequestKind[],
    handler: PriceAnswerHandler,
  ): void {
    for (const kind of [kinds].flat()) this.byKind.set(kind, [...(this.byKind.get(kind) ?? none), handler]);
  }

  find({ MT, TYP }: ParsedPriceAnswer): readonly PriceAnswerHandler[] {
    const ofType = this.forType(MT);
    const ofKind = MT === PriceMessageTypes.CommonDataRequest ? this.byKind.get(TYP as CommonDataRequestKind) : none;
    return ofKind?.length ? [...ofType, ...ofKind] : ofType;
  }

  private forType(type: PriceMessageTypes): readonly PriceAnswerHandler[] {
    return this.byType.get(type) ?? none;
  }
}
