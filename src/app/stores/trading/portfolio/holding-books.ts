import { HoldingRecord } from '@protocol/trade/records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { AllOption } from '@app/constants/filters';
import { groupBy } from '@app/core/collections/group-by';
import { HoldingEntity } from '../holdings/holding-entity';
import { HoldingAnswerType, HoldingList } from './holding-answers';
import { PositionIdentity } from './holding-key';
import { mergeHoldings, nothingHeld } from './merge-holdings';

const ALL: string = AllOption.All;

/** Holdings by their keys, by the number of their portfolio or "ALL". */
export type PortfolioMap = Map<string, Map<string, HoldingEntity>>;

export interface BookRules {
  /** The key of a position in its portfolio. */
  readonly keyOf: (position: PositionIdentity & HoldingRecord) => string;
  /** The key under which it is added up with those of other portfolios. */
  readonly commonKeyOf: (holding: HoldingEntity) => string;
  readonly create: (record: HoldingRecord) => HoldingEntity;
  readonly changed: (holding: HoldingEntity) => void;
}

/**
 * Keeps what the portfolios hold, and under "ALL" what they hold together. A position stays the same object while it is
 * held; who still shows it afterwards sees that nothing is left.
 */
export class HoldingBooks {
  readonly portfolios: PortfolioMap = new Map([[ALL, new Map<string, HoldingEntity>()]]);

  /** Which answer tells of a position, and so by its silence that it is gone. Where two do, it is the one about its kind. */
  private readonly toldBy = new WeakMap<HoldingEntity, HoldingAnswerType>();

  constructor(private readonly rules: BookRules) {}

  take({ type, isFull, accounts, records }: HoldingList): void {
    const held = new Set(records.map(record => this.takeRecord(record, isFull)));
    for (const holding of held)
      if (holding && (isOfKind(type) || !this.toldBy.has(holding))) this.toldBy.set(holding, type);
    if (isFull) for (const account of accounts) this.keepOnly(account, type, held);
    this.mergeAll();
  }

  /** Adds up anew what the portfolios hold together. */
  mergeAll(): void {
    const all = this.portfolio(ALL);
    const groups = groupBy(this.ownHoldings(), this.rules.commonKeyOf);
    for (const key of [...all.keys()]) if (!groups.has(key)) this.remove(all, key);
    for (const [key, parts] of groups) {
      const merged = all.get(key) ?? new HoldingEntity();
      all.set(key, merged);
      mergeHoldings(merged, parts);
      this.rules.changed(merged);
    }
  }

  /** Of the portfolios themselves, without those that only add them up. */
  ownHoldings(): readonly HoldingEntity[] {
    return [...this.portfolios].flatMap(([portfolio, holdings]) => (portfolio === ALL ? [] : [...holdings.values()]));
  }

  clear(): void {
    this.portfolios.clear();
    this.portfolios.set(ALL, new Map());
  }

  private takeRecord(record: HoldingRecord, isFull: boolean): HoldingEntity | undefined {
    const holdings = this.portfolio(record.securityAccountNumber);
    const key = this.rules.keyOf(record);
    if (!isFull && isClosed(record)) {
      this.remove(holdings, key);
      return undefined;
    }
    const holding = holdings.get(key) ?? this.rules.create(record);
    holding.setValues(record);
    holdings.set(key, holding);
    this.rules.changed(holding);
    return holding;
  }

  private keepOnly(account: string, type: HoldingAnswerType, held: ReadonlySet<HoldingEntity | undefined>): void {
    const holdings = this.portfolio(account);
    for (const [key, holding] of [...holdings]) {
      if (!held.has(holding) && this.toldBy.get(holding) === type) this.remove(holdings, key);
    }
  }

  private remove(holdings: Map<string, HoldingEntity>, key: string): void {
    const holding = holdings.get(key);
    if (!holding) return;
    holdings.delete(key);
    holding.setValues(nothingHeld);
    this.rules.changed(holding);
  }

  private portfolio(number: string): Map<string, HoldingEntity> {
    let holdings = this.portfolios.get(number);
    if (!holdings) this.portfolios.set(number, (holdings = new Map<string, HoldingEntity>()));
    return holdings;
  }
}

function isOfKind(type: HoldingAnswerType): boolean {
  return type !== InquiryResponseTypes.Portfolio;
}

/** Of a fund that was just ordered the money is there before the units are. */
function isClosed({ qty, investmentAmount }: HoldingRecord): boolean {
  return qty === 0 && !investmentAmount;
}
