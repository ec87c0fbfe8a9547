import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import { segmentVersion } from './segment-version';
import { systemSegments, trendSegments } from './segments';
import { symbolRecord } from './symbol-record';
import { BilingualRecord, Language } from './text';

/** Option contracts come and go daily; clients learn of them from the option chain and by name. */
const EXCHANGE_WITHOUT_DEFINITIONS = 'OPRA';
const DEFINITIONS = 'TD';

type Records = readonly BilingualRecord[];

/**
 * The one source of reference data: answers on the sockets, published files and searches all read it. It holds for the
 * whole brokerage, whichever environment asks.
 */
export class ReferenceData {
  private readonly raised = new Map<string, number>();
  private readonly omitted = new Set<string>();
  private readonly versions = new Map<string, { readonly day: number; readonly version: number }>();

  constructor(
    private readonly clock: Clock,
    readonly market: Market,
  ) {}

  /** Records of a system or trend segment; undefined for an unknown or omitted one. */
  segment(code: string, language: Language): Records | undefined {
    return this.omitted.has(code) ? undefined : this.readSegment(code, language);
  }

  /** Definitions of everything that is traded on these exchanges. */
  definitions(exchangeCodes: readonly string[], language: Language): Records | undefined {
    if (this.omitted.has(DEFINITIONS)) return undefined;
    return exchangeCodes.flatMap(code => this.readDefinitions(code, language));
  }

  systemVersions(): Record<string, number> {
    const codes = Object.keys(systemSegments);
    return Object.fromEntries(
      codes.map(code => [code, this.version(code, language => this.readSegment(code, language) ?? [])]),
    );
  }

  definitionsVersion(exchangeCode: string): number {
    return this.version(`${DEFINITIONS}|${exchangeCode}`, language => this.readDefinitions(exchangeCode, language));
  }

  /** Leaves a segment out of answers, as a faulty back end does. */
  omit(code: string, isOmitted: boolean): void {
    if (isOmitted) this.omitted.add(code);
    else this.omitted.delete(code);
  }

  /** Makes clients fetch a segment again. */
  raiseVersion(code: string): void {
    this.raised.set(code, (this.raised.get(code) ?? 0) + 1);
  }

  private readSegment(code: string, language: Language): Records | undefined {
    const segments = Object.hasOwn(systemSegments, code) ? systemSegments : trendSegments;
    return Object.hasOwn(segments, code) ? segments[code]?.(this.market, this.clock, language) : undefined;
  }

  private readDefinitions(exchangeCode: string, language: Language): Records {
    if (exchangeCode === EXCHANGE_WITHOUT_DEFINITIONS) return [];
    return this.market.symbolsOf(exchangeCode).map(instrument => symbolRecord(instrument, language));
  }

  /** Records only change from one day to the next (summer time, expiries), so one look a day is enough. */
  private version(name: string, records: (language: Language) => Records): number {
    const day = Math.floor(this.clock.now() / 86_400_000);
    let known = this.versions.get(name);
    if (known?.day !== day) {
      known = { day, version: segmentVersion([...records('EN'), ...records('AR')]) };
      this.versions.set(name, known);
    }
    return known.version + (this.raised.get(name.split('|')[0] ?? name) ?? 0);
  }
}

export function createReferenceData(clock: Clock, market: Market): ReferenceData {
  return new ReferenceData(clock, market);
}
