import { Injectable, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { AnalystPeerRecord, PeerTrendRecord, TechnicalIndicatorsRecord } from '@protocol/price/research-records';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { LatestQuestion } from '../latest-question';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { CompanyProfileEntity } from './company-profile-entity';
import { scorePeer } from './peer-scores';
import { UsProfileDataKind, UsProfileRequestKind } from './us-profile-kinds';
import { UsStockProfileEntity, ratioCategories } from './us-stock-profile-entity';
import { trendTexts } from './trend-texts';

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

interface ComparisonQuestion {
  readonly request: PerformanceRequest;
  readonly kind: UsProfileRequestKind;
}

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

/** Research on foreign shares and the companies behind them, each asked for once. */
@Injectable({ providedIn: 'root' })
export class UsProfileDataStore {
  readonly $comparisonData = new Subject<ComparisonEvent>();

  private readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);
  readonly shares = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: pair => new UsStockProfileEntity(pair),
    ask: (exgSym, token) => {
      this.priceService.ask(UsStockAnalysts, { exgSym, token, apm: { CAT: analystCategories } });
      this.requestTrendSegments();
    },
    keepMs: TimeIntervals.OneHour,
  });
  readonly companies = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: ([exchangeCode, symbolCode]) => new CompanyProfileEntity({ exchangeCode, symbolCode }),
    ask: (exgSym, token) => {
      this.priceService.ask(UsCompanyProfile, { exgSym, token, apm: { CAT: ['OVERVIEW'] } });
    },
    keepMs: TimeIntervals.OneHour,
  });
  /** For `state` and `askAgain` of what `requestPerformanceData` has asked for. */
  readonly performance = this.comparisons();
  readonly trend = this.comparisons();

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
  }

  getOrAddItem(pair: SymbolPair): UsStockProfileEntity {
    return this.shares.get(pair);
  }

  getOrAddCompanyProfileData(pair: SymbolPair): CompanyProfileEntity {
    return this.companies.get(pair);
  }

  /** True once the data is there, for late subscribers at once. */
  getDataLoadedSubsciption(kind: UsProfileDataKind, pair: SymbolPair): Observable<boolean> {
    return (kind === UsProfileDataKind.Profile ? this.companies : this.shares).isAnswered$(pair);
  }

  /** Each request replaces the former one: that for the trend alone, or any for performance. */
  requestPerformanceData(request: PerformanceRequest, kind: UsProfileRequestKind): void {
    (kind === TrendOnly ? this.trend : this.performance).ask({ request, kind });
  }

  private sendComparison({ request, kind }: ComparisonQuestion, number: string): void {
    const { customSymbolList, symbolList, baseSymbol, period } = request;
    const wantsPerformance = kind !== TrendOnly;
    const wantsTrend = kind !== PerfomanceChartOnly;
    this.priceService.ask(PeerPerfomance, {
      ...(!customSymbolList && { exgSym: baseSymbol }),
      apm: {
        CAT: [...(wantsPerformance ? ['PERFORMANCE'] : []), ...(wantsTrend ? ['TREND'] : [])],
        ...(customSymbolList && wantsPerformance && { PERFORMANCE_SYM: symbolList }),
        ...(customSymbolList && wantsTrend && { TREND_SYM: symbolList }),
        PERFORMANCE_PRD: period,
      },
      token: [customSymbolList ? '0' : PEER_GROUP, symbolKey(...baseSymbol), number, kind].join('|'),
    });
  }

  processPeerComparisonResponse(answer: CommonDataAnswer<typeof PeerPerfomance>): void {
    const [, , number, kind] = answer.TKN ?? [];
    const questions = kind === String(TrendOnly) ? this.trend : this.performance;
    questions.take(number, answer.STC, () => {
      this.announceComparison(answer);
    });
  }

  private announceComparison({ PERFORMANCE, TREND, TKN }: CommonDataAnswer<typeof PeerPerfomance>): void {
    const customSymbolList = TKN?.[0] !== PEER_GROUP;
    if (PERFORMANCE) {
      const series = Object.entries(PERFORMANCE);
      const dataMap = new Map(series.map(([key, points]) => [key.replace('|', '~'), readPoints(points)]));
      this.$comparisonData.next({ type: PerfomanceChartOnly, dataMap, customSymbolList });
    }
    if (!TREND) return;
    const data = TREND.map(row => ({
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

  private comparisons(): LatestQuestion<ComparisonQuestion> {
    return new LatestQuestion((question, number) => {
      this.sendComparison(question, number);
    });
  }

  private processAnalysts(answer: CommonDataAnswer<typeof UsStockAnalysts>): void {
    const { TKN, STC, TECH, PEERS } = answer;
    this.shares.take(TKN?.[0] ?? '', STC, share => {
      share.setSections({ ...answer, ...(TECH && { TECH: this.stateScore(TECH) }) });
      if (PEERS) this.processPeersData(PEERS, share);
    });
  }

  /** Says the score in the user's language: the pages tell a trend by these texts. Small companies may have none. */
  private stateScore({ score, indicators }: Partial<TechnicalIndicatorsRecord>): TechnicalIndicatorsRecord {
    const stated = (score ?? []).map(entry => ({ ...entry, scoreStatement: this.texts[trendTexts[entry.score]] }));
    return { score: stated, indicators: indicators ?? [] };
  }

  private processCompany({ TKN, STC, OVERVIEW }: CommonDataAnswer<typeof UsCompanyProfile>): void {
    this.companies.take(TKN?.[0] ?? '', STC, company => {
      company.setValues({ ...OVERVIEW, isDataLoaded: true });
    });
  }

  private requestTrendSegments(): void {
    this.priceService.sendToPrice(
      false,
      Channels.PriceMeta,
      { id: `TREND|${trendSegments.join()}`, exgs: [], segs: trendSegments },
      PriceMessageTypes.MarketMeta,
    );
  }
}

/** Each point is a day number and a value, joined by a pipe. */
function readPoints(points: readonly string[]): PerformancePoint[] {
  return points.flatMap(point => {
    const [day = NaN, value = NaN] = point.split('|').map(Number);
    return value ? [{ time: day * SECONDS_PER_DAY, value }] : [];
  });
}
