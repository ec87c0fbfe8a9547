import {
  AlertChannel,
  AlertExpiry,
  AlertOperator,
  AlertPeriod,
  AlertPriceField,
  AlertTypeCode,
} from '@protocol/codes/alerts';

/** An alert of `CONTENT`. Times are milliseconds since 1970. */
export interface AlertRecord {
  readonly alertID: string;
  readonly symbolCode?: string;
  readonly exchange?: string;
  readonly alertUniverse?: string;
  readonly active?: boolean;
  readonly type?: AlertTypeCode;
  /** `AlertCriteria` or `AlertTriggers` as JSON text. */
  readonly values?: string;
  readonly lastTriggeredTime?: number;
  readonly userId?: string;
  readonly created?: number;
  readonly channels?: readonly AlertChannel[];
}

/** What a price alert waits for. */
export interface AlertCriteria {
  readonly field: AlertPriceField;
  readonly operator: AlertOperator;
  readonly value: number;
  readonly period?: AlertPeriod;
  readonly expiry?: AlertExpiry;
  readonly recurring?: boolean;
}

/** What alerts of the other kinds wait for: each has the names of its kind alone. */
export interface AlertTriggers {
  /** Results: how long before, and whether also before dividends. */
  readonly oneWeakLeadTime?: boolean;
  readonly threeDayLeadTime?: boolean;
  readonly oneDayLeadTime?: boolean;
  readonly dividends?: boolean;
  /** News: "ALL", "NEWS" or "ANNOUNCEMENTS", and "IMMEDIATE". */
  readonly selectedCategory?: string;
  readonly frequency?: string;
  /** Options that are held. */
  readonly optionsExpiry?: boolean;
  /** Analysts: their consensus, and the rating of each. */
  readonly consensusTargetChange?: boolean;
  readonly analystUpdate?: boolean;
  /** Support and resistance: "true" once a price touches a level, "false" once it has gone through. */
  readonly earlyTiming?: string;
  readonly intervalsSixtyMins?: boolean;
  readonly intervalsDaily?: boolean;
  /** Signals. */
  readonly isCompletedChartPattens?: boolean;
  readonly isKeyLevelBreakout?: boolean;
  readonly isKeyLevelApproach?: boolean;
  readonly dailyIntervalEnabled?: boolean;
  readonly weeklyIntervalEnabled?: boolean;
  /** Orders that fill. */
  readonly sendNotification?: boolean;
}

/** A notification of the list of seen and unseen ones. */
export interface AlertNotificationRecord {
  readonly notificationId: string;
  /** List of `AlertOccurrence` as JSON text. */
  readonly notificationBody?: string;
  readonly alertID?: string;
  readonly symbolCode?: string;
  readonly alertUniverse?: string;
  readonly active?: boolean;
  readonly type?: AlertTypeCode;
  readonly values?: string;
  readonly acknowledged?: boolean;
  readonly created?: number;
}

/** A notification that the back end pushes when an alert fires. */
export interface AlertPushRecord {
  /** Price alerts come without one, and with `lastTriggeredTime` in place of `created`. */
  readonly notificationId?: string;
  readonly created?: number;
  readonly type?: AlertTypeCode;
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly alertUniverse?: string;
  readonly active?: boolean;
  readonly values?: string;
  /** List of `AlertOccurrence` as JSON text. */
  readonly message?: string;
  readonly lastTriggeredTime?: number;
}

/** What has happened; each kind of alert says something else beside the symbol. */
export interface AlertOccurrence {
  readonly symbol: string;
  readonly exchange?: string;
  /** The figure that has reached the limit of a price alert. */
  readonly realValue: number;
  /** Of the company's results, "YYYYMMDD". */
  readonly date: string;
  /** Of a news item; the id leads to its text. */
  readonly title: string;
  readonly id: string;
  /** Of a research report: its document. */
  readonly url: string;
  /** Of an option, "YYYYMMDD". */
  readonly expiryDate: string;
  /** Codes of an analyst's company and of his rating. */
  readonly firm: string;
  readonly grade: string;
  /** A price touches a level, or has gone through it; 0 is a support, 1 a resistance. */
  readonly early: boolean;
  readonly breakOut: boolean;
  readonly sr: number;
  /** Named by their keys, or by the values of numbered keys. */
  readonly patterns: Readonly<Record<string, string>>;
  /** What indicators have seen, as "CROSS~SMA,20/SMA,50". */
  readonly strategy: string;
  /** Of an order that was filled; the side is the code of orders. */
  readonly side: string;
  readonly quantity: number;
  readonly price: number;
}

/** Section `PAGE`; `number` counts from 1. */
export interface AlertPage {
  readonly size: number;
  readonly number: number;
  readonly totalPages: number;
  readonly totalElements: number;
}

/** Parameters of the lists (`APM.PARAM`). */
export interface AlertListParameters {
  readonly 'START-DATE'?: string;
  readonly 'END-DATE'?: string;
  readonly 'SORT-ASC'?: boolean;
  readonly 'SORT-FIELD'?: string;
  readonly 'NEXT-ID'?: string;
  readonly ACKNOWLEDGED?: boolean;
  readonly STATUS?: boolean;
  readonly TYPE?: AlertTypeCode;
}
