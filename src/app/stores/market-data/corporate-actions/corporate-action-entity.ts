import { BehaviorSubject, Observable } from 'rxjs';
import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { SymbolPair } from '@protocol/price/symbol-key';
import { BaseEntity } from '../quotes/base-entity';

/** A corporate action as a chart marks it on its time axis. */
export interface CorporateActionMark {
  /** "YYYYMMDD" */
  readonly date: string;
  readonly type: CorporateActionType;
  /** Milliseconds since the epoch. */
  readonly convertedEffectiveDate: number;
  /** To be shown; empty when there is none. */
  readonly effectiveDate: string;
  readonly paymentDate: string;
  readonly announcedDate: string;
  /** Per share, with its currency; empty when there is none. */
  readonly dividendAmount: string;
  readonly dividendPeriod: string;
  /** How many shares become of one, or how many are given for how many; empty when there is none. */
  readonly factor: string;
  /** What a share gets: money, or by its type shares. */
  readonly terms: string;
  /** What customers call the type. */
  readonly displayType: string;
  readonly color: string;
  readonly displayLetter: string;
  readonly description: string;
}

/** The corporate actions of one symbol. */
export class CorporateActionEntity extends BaseEntity {
  /** Oldest first. */
  corprateActions: readonly CorporateActionMark[] = [];

  readonly #dataLoaded = new BehaviorSubject(false);

  constructor([exchangeCode, symbolCode]: SymbolPair) {
    super();
    this.exchangeCode = exchangeCode;
    this.symbolCode = symbolCode;
  }

  getDataLoadedObserver(): Observable<boolean> {
    return this.#dataLoaded;
  }

  load(actions: readonly CorporateActionMark[]): void {
    this.corprateActions = actions;
    this.#dataLoaded.next(true);
  }
}
