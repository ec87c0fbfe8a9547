/** A corporate action as the search services send it. */
export type CorporateActionWireRecord = Readonly<
  Partial<Record<keyof typeof corporateActionFields, string | number | null>>
>;

/** Names of the search services and the properties that they become. */
export const corporateActionFields = {
  SOURCE_ID: 'exchangeCode',
  TICKER_ID: 'symbolCode',
  CORP_ACT_TYPE: 'corporateActionType',
  SPLIT_FACTOR: 'splitFactor',
  DIVIDEND_AMOUNT: 'dividendAmount',
  RATIO_NEW: 'newRatio',
  RATIO_OLD: 'oldRatio',
  CURRENCY_ID: 'currency',
  ANN_DATE: 'announcedDate',
  EFFECTIVE_DATE: 'effectiveDate',
  COMPLETION_DATE: 'paymentDate',
  CD_PERIOD: 'dividendPeriod',
} as const;
