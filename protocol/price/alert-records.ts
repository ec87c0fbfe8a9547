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
  /** `AlertCriteria` as JSON text. */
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

export interface AlertOccurrence {
  readonly symbol: string;
  readonly exchange?: string;
  readonly realValue: number;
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
