/** What is wanted of a comparison with other companies. */
export enum UsProfileRequestKind {
  PerfomanceChartOnly = 1,
  TrendOnly = 2,
  Both = 3,
}

export enum UsProfileDataKind {
  /** What analysts, news and indicators say. */
  All = 1,
  /** The company itself. */
  Profile = 2,
}
