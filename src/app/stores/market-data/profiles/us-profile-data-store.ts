import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import {
  AnalystPeerRecord,
  AnalystSections,
  PeerTrendRecord,
  TechnicalIndicatorsRecord,
} from '@protocol/price/research-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { TrendStrength } from '@protocol/codes/research';
import { TimeIntervals } from '@app/config/time-intervals';
import { generateKey } from '@app/core/formatting/keys';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { CompanyProfileEntity } from './company-profile-entity';
import { scorePeer } from './peer-scores';
import { UsProfileDataKind, UsProfileRequestKind } from './us-profile-kinds';
import { UsStockProfileEntity, ratioCategories } from './us-stock-profile-entity';

export interface PerformanceRequest {
  /** Compare the symbols of the list, not the peers of the base symbol. */
  readonly customSymbolList: boolean;
  readonly symbolList?: readonly string[];
  readonly baseSymbol: SymbolPair;
  readonly period: string;
}

export interface PerformancePoint {
  /** Seconds since the epoch. */
  readonly time: number;
  readonly value: number;
}

export type ComparisonEvent = { readonly customSymbolList: boolean } & (
  | {
      readonly type: UsProfileRequestKind.PerfomanceChartOnly;
      /** By symbol key. */
      readonly dataMap: ReadonlyMap<string, readonly PerformancePoint[]>;
    }
  | { readonly type: UsProfileRequestKind.TrendOnly; readonly data: readonly PeerTrendRecord[] }
);

const { All, Profile } = UsProfileDataKind;
const { PerfomanceChartOnly, TrendOnly } = UsProfileRequestKind;
const { PeerPerfomance, UsCompanyProfile, UsStockAnalysts } = CommonDataRequestKind;
const SECONDS_PER_DAY = TimeIntervals.MilliSecondPerDay / TimeIntervals.OneSecond;
/** First part of the token when the companies compared are the peers. */
const PEER_GROUP = '1';

const analystCategories = [
  ...['ANALYST_VIEW', 'NEWS_SENTIMENT', 'EARNINGS', 'LSR', 'PT', 'REC', 'UD'],
  ...ratioCategories,
  ...['TECH', 'PEERS', 'NEWS_SENTIMENT_HISTORY'],
];
/** What the view of analysts' changes needs to read their codes. */
const trendSegments = [
  MasterDataSegment.AnalystCompany,
  MasterDataSegment.AnalystAction,
  MasterDataSegment.AnalystGrades,
];

const scoreStatements = {
  [TrendStrength.StrongBullish]: 'TECH_SCORE_2',
  [TrendStrength.Bullish]: 'TECH_SCORE_1',
  [TrendStrength.Neutral]: 'TECH_SCORE_0',
  [TrendStrength.Bearish]: 'TECH_SCORE__1',
  [TrendStrength.StrongBearish]: 'TECH_SCORE__2',
} as const;

/** Research on foreign shares and the companies behind them, each asked for once. */
@Injectable({ providedIn: 'root' })
export class UsProfileDataStore {
  readonly $comparisonData = new Subject<ComparisonEvent>();

  private readonly localizationService = inject(LocalizationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);
  private readonly items = new Map<string, UsStockProfileEntity>();
  private readonly companies = new Map<string, CompanyProfileEntity>();
  private readonly requested = new Set<string>();
  private readonly loaded = new Map<string, BehaviorSubject<boolean>>();

  constructor() {
    const handlers = inject(PriceAnswerHandlers);
    handlers.registerCommonDataHandler(UsStockAnalysts, answer => {
      this.processAnalysts(answer);
    });
    handlers.registerCommonDataHandler(UsCompanyProfile, answer => {
      this.processCompany(answer);
    });
    handlers.registerCommonDataHandler(PeerPerfomance, answer => {
      this.processPeerComparisonResponse(answer);
    });
    resetWithUserOrLanguage(() => {
      for (const known of [this.items, this.companies, this.loaded, this.requested]) known.clear();
    });
  }

  getOrAddItem(pair: SymbolPair): UsStockProfileEntity {
    const token = symbolKey(...pair);
    let item = this.items.get(token);
    if (!item) this.items.set(token, (item = new UsStockProfileEntity(pair)));
    if (this.isWanted(All, token)) {
      this.request({ exgSym: pair, token, apm: { CAT: analystCategories } }, UsStockAnalysts);
      this.requestTrendSegments();
    }
    return item;
  }

  getOrAddCompanyProfileData(pair: SymbolPair): CompanyProfileEntity {
    const token = symbolKey(...pair);
    let company = this.companies.get(token);
    if (!company) {
      const [exchangeCode, symbolCode] = pair;
      this.companies.set(token, (company = new CompanyProfileEntity({ exchangeCode, symbolCode })));
    }
    if (this.isWanted(Profile, token)) {
      this.request({ exgSym: pair, token, apm: { CAT: ['OVERVIEW'] } }, UsCompanyProfile);
    }
    return company;
  }

  /** True once the data is there, for late subscribers at once. */
  getDataLoadedSubsciption(kind: UsProfileDataKind, pair: SymbolPair): Observable<boolean> {
    return this.loadedFlag(kind, symbolKey(...pair));
  }

  requestPerformanceData(request: PerformanceRequest, kind: UsProfileRequestKind): void {
    const { customSymbolList, symbolList, baseSymbol, period } = request;
    const wantsPerformance = kind !== TrendOnly;
    const wantsTrend = kind !== PerfomanceChartOnly;
    this.request(
      {
        ...(!customSymbolList && { exgSym: baseSymbol }),
        apm: {
          CAT: [...(wantsPerformance ? ['PERFORMANCE'] : []), ...(wantsTrend ? ['TREND'] : [])],
          ...(customSymbolList && wantsPerformance && { PERFORMANCE_SYM: symbolList }),
          ...(customSymbolList && wantsTrend && { TREND_SYM: symbolList }),
          PERFORMANCE_PRD: period,
        },
        token: `${customSymbolList ? '0' : PEER_GROUP}|${symbolKey(...baseSymbol)}`,
      },
      PeerPerfomance,
    );
  }

  processPeerComparisonResponse({ PERFORMANCE, TREND, TKN }: ParsedPriceAnswer): void {
    const customSymbolList = TKN?.[0] !== PEER_GROUP;
    if (PERFORMANCE) {
      const series = Object.entries(PERFORMANCE as Readonly<Record<string, readonly string[]>>);
      const dataMap = new Map(series.map(([key, points]) => [key.replace('|', '~'), readPoints(points)]));
      this.$comparisonData.next({ type: PerfomanceChartOnly, dataMap, customSymbolList });
    }
    if (!TREND) return;
    const data = recordsIn<PeerTrendRecord>(TREND).map(row => ({
      ...row,
      name: row.name
        ? row.name
        : this.priceHelperService.getDisplaySymbolExchangeCode(row.exchangeCode, row.symbolCode),
    }));
    this.$comparisonData.next({ type: TrendOnly, data, customSymbolList });
  }

  processPeersData(peers: readonly AnalystPeerRecord[], item: UsStockProfileEntity): void {
    item.peers = peers.map(scorePeer);
  }

  private processAnalysts(answer: ParsedPriceAnswer): void {
    const token = answer.TKN?.[0] ?? '';
    if (this.isRefused(All, token, answer)) return;
    const sections = answer as AnalystSections;
    const item = this.items.get(token);
    item?.setSections({ ...sections, ...(sections.TECH && { TECH: this.stateScore(sections.TECH) }) });
    if (item && sections.PEERS) this.processPeersData(sections.PEERS, item);
    this.loadedFlag(All, token).next(true);
  }

  /** Says the score in the user's language: the pages tell a trend by these texts. */
  private stateScore(view: TechnicalIndicatorsRecord): TechnicalIndicatorsRecord {
    const { language } = this.localizationService;
    const score = view.score.map(entry => ({ ...entry, scoreStatement: language[scoreStatements[entry.score]] }));
    return { ...view, score };
  }

  private processCompany(answer: ParsedPriceAnswer): void {
    const token = answer.TKN?.[0] ?? '';
    if (this.isRefused(Profile, token, answer)) return;
    this.companies.get(token)?.setValues({ ...(answer['OVERVIEW'] as object), isDataLoaded: true });
    this.loadedFlag(Profile, token).next(true);
  }

  /** True for the first one who asks. */
  private isWanted(kind: UsProfileDataKind, token: string): boolean {
    const key = generateKey(kind, token);
    return !this.requested.has(key) && !!this.requested.add(key);
  }

  /** After a failure the next one who asks sends another request. That nothing is known is an answer, too. */
  private isRefused(kind: UsProfileDataKind, token: string, { STC }: ParsedPriceAnswer): boolean {
    const answered: readonly unknown[] = [undefined, PriceAnswerStatus.Good, PriceAnswerStatus.NoData];
    return !answered.includes(STC) && this.requested.delete(generateKey(kind, token));
  }

  private loadedFlag(kind: UsProfileDataKind, token: string): BehaviorSubject<boolean> {
    const key = generateKey(kind, token);
    let flag = this.loaded.get(key);
    if (!flag) this.loaded.set(key, (flag = new BehaviorSubject(false)));
    return flag;
  }

  private requestTrendSegments(): void {
    this.priceService.sendToPrice(
      false,
      Channels.PriceMeta,
      { id: `TREND|${trendSegments.join()}`, exgs: [], segs: trendSegments },
      PriceMessageTypes.MarketMeta,
    );
  }

  private request(parameters: PriceParameters, kind: CommonDataRequestKind): void {
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.CommonDataRequest, kind);
  }
}

/** Each point is a day number and a value, joined by a pipe. */
function readPoints(points: readonly string[]): PerformancePoint[] {
  return points.flatMap(point => {
    const [day = NaN, value = NaN] = point.split('|').map(Number);
    return value ? [{ time: day * SECONDS_PER_DAY, value }] : [];
  });
}
