/** Outcome of a request that changes something: 1 done, -1 failed; `narration` is the text for the customer. */
export interface AdvisoryOutcome {
  readonly actionStatus: number;
  readonly narration?: string;
}

/** Columns named in `head`; the first one is a day number, a missing value is null. */
export interface AdvisoryChart {
  readonly head: readonly string[];
  readonly data: readonly Readonly<Record<string, number | null>>[];
}

export interface RiskClassRecord {
  readonly riskClassId: number;
  readonly riskClass: string;
  readonly minScore: number;
  readonly maxScore: number;
}

export interface QuestionSectionRecord {
  readonly name: string;
  readonly questionsOfSection: readonly QuestionRecord[];
}

export interface QuestionRecord {
  readonly questionId: number;
  readonly name: string;
  readonly question: string;
  /** -1 before the customer chose. */
  readonly selectedAnswer: number;
  readonly answerList: readonly { readonly answerId: number; readonly description: string; readonly score: number }[];
}

/** A portfolio of the landing page; `type` 1 is a sample, 2 the customer's own. */
export interface PortfolioSummaryRecord {
  readonly id: string;
  readonly name: string;
  readonly type: number;
  readonly country: string;
  /** "0" means all. */
  readonly sector: string;
  readonly benchmark: string;
}

export interface LandingPageAnswer {
  readonly dataList: readonly PortfolioSummaryRecord[];
  readonly portfolioChartData: AdvisoryChart;
  readonly samplePortfolioChartData: AdvisoryChart;
  readonly benchmarkChartData: AdvisoryChart;
  readonly sampleBenchmarkChartData: AdvisoryChart;
}

/** A portfolio that was composed but not yet ordered. */
export interface PortfolioDraftAnswer extends AdvisoryOutcome {
  readonly draftPortfolioId?: number;
  readonly minPortfolioSize?: number;
  readonly currency?: string;
  readonly summary?: readonly { readonly label: string; readonly value: string; readonly tooltip: string }[];
  /** By `ChartPeriod`. */
  readonly backTest?: Readonly<Record<string, AdvisoryChart>>;
}

/** Shares by symbol key, sector or asset class; 1001 is liquid cash, 1000 a cash equivalent. */
export interface PortfolioDetailsAnswer {
  readonly tickerBreakdowns: readonly {
    readonly key: string;
    readonly weight: number;
    readonly quantity: number;
    readonly allocation: number;
  }[];
  readonly industryBreakdown: Readonly<Record<string, number>>;
  readonly assetClassBreakdown: Readonly<Record<string, number>>;
}

export interface PortfolioPerformanceAnswer {
  readonly performanceData: AdvisoryChart;
  readonly decisionData: readonly { readonly date: number; readonly text: string }[];
  readonly holdingData: readonly {
    readonly ID: string;
    readonly VAL: number;
    readonly PER: number;
    readonly SHARES: number;
  }[];
  readonly sectorData: readonly { readonly ID: string; readonly PER: number }[];
  readonly countryData: readonly { readonly ID: string; readonly PER: number }[];
  readonly pnlData: {
    readonly currency: string;
    readonly total: number;
    readonly list: readonly { readonly CODE: string; readonly VALUE: number }[];
  };
}

/** `created` is a day number. */
export interface ManagedPortfolioRecord {
  readonly portfolioId: string;
  readonly name: string;
  readonly isVirtual: number;
  readonly currency: string;
  readonly value: number;
  readonly returnPercentage: number;
  readonly status: number;
  readonly created: number;
}

export interface ManagedOrderRecord {
  readonly symbol: string;
  readonly exchange: string;
  readonly quantity: number;
  readonly filled: number;
  readonly status: string | number;
}
