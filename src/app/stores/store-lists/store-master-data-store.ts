import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import {
  StoreComparisonRecord,
  StoreCountRecord,
  StoreInstrumentInfo,
  StoreRangeRecord,
} from '@protocol/price/store-records';
import { SymbolKey, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '@app/stores/market-data/asked-once';
import { resetWithUserOrLanguage } from '@app/stores/market-data/content-reset';
import { StoreChartDataStore } from './store-chart-data-store';

/** Each part is undefined until it has arrived. */
export interface StoreMasterData {
  /** The best and the worst product of each kind, by the kind's code as text. */
  readonly instrumentInfo?: Readonly<Record<string, StoreInstrumentInfo>>;
  /** Products, the benchmark and the user's own holdings, by return and risk. */
  readonly comparison?: readonly StoreComparisonRecord[];
}

/** What the filters of a list need to know of its products. Amounts are in USD. */
export interface ListBounds {
  /** Between which values the criteria of the screener lie. */
  minMaxValues: readonly StoreRangeRecord[];
  /** How many bonds each option of the screener would leave. */
  countValues: readonly StoreCountRecord[];
}

/** The overview itself, or a product that the user adds to the comparison. */
export type OverviewPart = 'overview' | SymbolKey;

const { Store } = CommonDataRequestKind;
const overviewSections = ['INSTRUMENT_INFO', 'COMPARISON', 'PERF'];
const boundSections = ['MIN_MAX', 'COUNTS'];
/** Second part of the token of requests for bounds; the third one is the list's. */
const BOUNDS = 'bounds';
const keepMs = TimeIntervals.OneMinute;

/** What the overview and the filters of the investment store are made of. */
@Injectable({ providedIn: 'root' })
export class StoreMasterDataStore {
  /** True each time data has arrived; replays, and starts with false. */
  readonly $masterDataLoaded = new BehaviorSubject(false);

  private readonly preferenceService = inject(PreferenceService);
  private readonly priceService = inject(PriceService);
  private readonly storeChartDataStore = inject(StoreChartDataStore);
  private readonly arrived = signal<StoreMasterData>({});
  /** Products that the user has added to the comparison. */
  private readonly added = new Map<SymbolKey, readonly StoreComparisonRecord[]>();
  private compared: readonly StoreComparisonRecord[] | undefined;
  /** Each part is asked for once a minute beside the same index. */
  readonly parts = new AskedOnce({
    key: (part: OverviewPart): string => part,
    create: () => ({ benchmark: this.benchmark }),
    ask: part => {
      this.request(part);
    },
    keepMs,
  });
  /** Of each list, by the term of the screener that finds its products: `get(term)` asks, `stateOf(term)` follows. */
  readonly bounds = new AskedOnce({
    key: (term: string) => encodeURIComponent(term),
    create: (): ListBounds => ({ minMaxValues: [], countValues: [] }),
    ask: (term, key) => {
      this.priceService.ask(Store, {
        token: `${CommonDataTokens.StoreOverview}|${BOUNDS}|${key}`,
        apm: { CAT: boundSections, FNC: term },
      });
    },
    keepMs,
  });

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(Store, answer => {
      const [token, part = '', list = ''] = answer.TKN ?? [];
      if (token !== String(CommonDataTokens.StoreOverview)) return;
      if (part === BOUNDS) this.processBounds(list, answer);
      else
        this.parts.take(part, answer.STC, () => {
          this.processOverview(part, answer);
        });
    });
    resetWithUserOrLanguage(() => {
      this.clearStore();
    });
  }

  get masterData(): StoreMasterData {
    return this.arrived();
  }

  /** Of a product to be added, its key says which. Those that were added are compared anew with all others. */
  requestOverviewData(kind: StoreOverviewDataKind, key?: SymbolKey): void {
    if (key && !this.added.has(key)) this.added.set(key, []);
    const parts =
      kind === StoreOverviewDataKind.SymbolData ? [key ?? []].flat() : (['overview', ...this.added.keys()] as const);
    for (const part of parts) this.askFor(part);
  }

  /** Ranges and counts for the filters of a list. */
  requestOverviewDataExtended(term = ''): void {
    this.bounds.get(term);
  }

  /** What the user has added belongs to his visit of the overview. */
  forgetAdded(): void {
    for (const key of this.added.keys()) this.parts.forget(key);
    this.added.clear();
    const { compared } = this;
    if (compared) this.arrived.update(known => ({ ...known, comparison: compared }));
  }

  clearStore(): void {
    this.parts.clear();
    this.bounds.clear();
    this.arrived.set({});
    this.compared = undefined;
    this.added.clear();
    this.$masterDataLoaded.next(false);
  }

  /** With what it is compared. */
  private get benchmark(): SymbolKey | undefined {
    const exchange = this.preferenceService.getPrefAsString(Preferences.PortfolioPerformanceBenchmarkExchange);
    const symbol = this.preferenceService.getPrefAsString(Preferences.PortfolioPerformanceBenchmarkSymbol);
    return exchange && symbol ? symbolKey(exchange, symbol) : undefined;
  }

  private askFor(part: OverviewPart): void {
    const known = this.parts.find(part);
    if (known && known.benchmark !== this.benchmark) this.parts.forget(part);
    this.parts.get(part);
  }

  private request(part: OverviewPart): void {
    this.priceService.ask(Store, {
      token: `${CommonDataTokens.StoreOverview}|${part}`,
      ...(part !== 'overview' && { syms: [part] }),
      apm: { CAT: overviewSections, BENCHMARK: this.benchmark },
    });
  }

  private processBounds(list: string, { STC, MIN_MAX = [], COUNTS = [] }: CommonDataAnswer<typeof Store>): void {
    this.bounds.take(list, STC, bounds => {
      Object.assign(bounds, { minMaxValues: MIN_MAX, countValues: COUNTS } satisfies ListBounds);
      this.$masterDataLoaded.next(true);
    });
  }

  private processOverview(part: string, answer: CommonDataAnswer<typeof Store>): void {
    const pair = readSymbolKey(part);
    const addedKey = pair && symbolKey(...pair);
    const { INSTRUMENT_INFO, COMPARISON, PERF } = answer;
    if (COMPARISON) this.compare(COMPARISON, addedKey);
    if (PERF) this.storeChartDataStore.processOverviewPerfChart(PERF.data, PERF.mappings, addedKey);
    const isOfAll = !addedKey && !!INSTRUMENT_INFO;
    this.arrived.update(known => ({
      ...known,
      ...(isOfAll && { instrumentInfo: INSTRUMENT_INFO }),
      ...(this.compared && { comparison: [...this.compared, ...[...this.added.values()].flat()] }),
    }));
    if (COMPARISON ?? INSTRUMENT_INFO) this.$masterDataLoaded.next(true);
  }

  /** Answers come in any order: an added product stays when the others are compared anew. */
  private compare(records: readonly StoreComparisonRecord[], addedKey: SymbolKey | undefined): void {
    if (addedKey === undefined) {
      this.compared = records;
      return;
    }
    const isAdded = ({ exchangeCode = '', symbolCode = '' }: StoreComparisonRecord) =>
      symbolKey(exchangeCode, symbolCode) === addedKey;
    this.added.set(addedKey, records.filter(isAdded));
    this.compared ??= [];
  }
}
