export enum OptionType {
  Call = 1,
  Put = 2,
}

export enum OptionStrategyType {
  LongCall = 1,
  LongPut = 2,
  LongStraddle = 3,
  LongStrangle = 4,
  ShortPut = 5,
  CoveredCall = 6,
}

/** How far a request to exercise an option has come. */
export enum ExerciseStatus {
  ValidationFailed = 0,
  CustodianNotification = 1,
  Accepted = 2,
  Rejected = 3,
  Exercised = 4,
  Pending = 5,
}

/** A call and a put that are ordered and held together. */
export function hasTwoLegs(strategy: OptionStrategyType | null | undefined): boolean {
  return strategy === OptionStrategyType.LongStraddle || strategy === OptionStrategyType.LongStrangle;
}

export interface StrategyTerms {
  /** In the order in which they are ordered. */
  readonly contracts: readonly OptionType[];
  /** The customer takes the money and has the duty. */
  readonly isWritten: boolean;
}

export const strategyTerms: Readonly<Record<OptionStrategyType, StrategyTerms>> = {
  [OptionStrategyType.LongCall]: { contracts: [OptionType.Call], isWritten: false },
  [OptionStrategyType.LongPut]: { contracts: [OptionType.Put], isWritten: false },
  [OptionStrategyType.LongStraddle]: { contracts: [OptionType.Call, OptionType.Put], isWritten: false },
  [OptionStrategyType.LongStrangle]: { contracts: [OptionType.Put, OptionType.Call], isWritten: false },
  [OptionStrategyType.ShortPut]: { contracts: [OptionType.Put], isWritten: true },
  [OptionStrategyType.CoveredCall]: { contracts: [OptionType.Call], isWritten: true },
};

/** What the code of a contract says of it. */
export interface ContractCode {
  /** Of the series: mostly the code of the share behind it. */
  readonly root: string;
  /** "YYYYMMDD" */
  readonly expiry: string;
  readonly optionType: OptionType;
  /** As the code writes it: names of strategies take it over. */
  readonly strike: string;
}

const FIRST_MONTH = 'A'.charCodeAt(0);
const MONTHS = 12;

/** Codes are root, backslash, year, month letter (A to L for calls, M to X for puts) and day, backslash, strike. */
export function readContractCode(symbolCode: string): ContractCode | undefined {
  const parts = /^(.+)\\(\d\d)([A-X])(\d\d)\\([\d.]+)$/.exec(symbolCode) ?? [];
  const [, root = '', year = '', letter = '', day = '', strike] = parts;
  if (strike === undefined) return undefined;
  const month = letter.charCodeAt(0) - FIRST_MONTH;
  const expiry = `20${year}${String((month % MONTHS) + 1).padStart(2, '0')}${day}`;
  return { root, expiry, optionType: month < MONTHS ? OptionType.Call : OptionType.Put, strike };
}

/** The end of the id of a strategy that writes calls on shares. */
export const COVERED_CALL = '_COVERED_CALL';

export function coveredCallId(contract: string): string {
  return `${contract}${COVERED_CALL}`;
}

/**
 * By which orders and positions of several contracts are told apart: "ACME20250718_STRANGLE_95/105". Client and back end
 * make it alike. Strategies of a single contract have none.
 */
export function strategyId(strategy: OptionStrategyType, underlying: string, contracts: readonly string[]): string {
  const codes = contracts.flatMap(code => readContractCode(code) ?? []);
  const strikes = codes.map(({ strike }) => strike).toSorted((one, other) => Number(one) - Number(other));
  const start = `${underlying}${codes[0]?.expiry ?? ''}`;
  switch (strategy) {
    case OptionStrategyType.CoveredCall:
      return contracts[0] ? coveredCallId(contracts[0]) : '';
    case OptionStrategyType.LongStraddle:
      return codes.length ? `${start}_STRADDLE_${strikes[0] ?? ''}` : '';
    case OptionStrategyType.LongStrangle:
      return codes.length === 2 ? `${start}_STRANGLE_${strikes.join('/')}` : '';
    default:
      return '';
  }
}

/** What the id of contracts that are ordered together says of them. */
export interface CombinedContracts {
  readonly strategy: OptionStrategyType.LongStraddle | OptionStrategyType.LongStrangle;
  readonly underlying: string;
  /** "YYYYMMDD" */
  readonly expiry: string;
  /** The lower one first. */
  readonly strikes: readonly string[];
}

/** Nothing for a single contract, also for one that covers shares. */
export function readStrategyId(id: string | null | undefined): CombinedContracts | undefined {
  const [, underlying = '', expiry = '', kind, strikes = ''] =
    /^(.+)(\d{8})_(STRADDLE|STRANGLE)_([\d./]+)$/.exec(id ?? '') ?? [];
  if (!kind) return undefined;
  const strategy = kind === 'STRADDLE' ? OptionStrategyType.LongStraddle : OptionStrategyType.LongStrangle;
  const ascending = strikes.split('/').toSorted((one, other) => Number(one) - Number(other));
  return { strategy, underlying, expiry, strikes: ascending };
}
