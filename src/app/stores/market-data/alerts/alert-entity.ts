import { AlertChannel, AlertType, AlertTypeCode } from '@protocol/codes/alerts';
import { BaseEntity } from '../quotes/base-entity';
import { alertTypeCode } from './alert-type';

/** What the user wants to be told about. */
export class AlertEntity extends BaseEntity {
  readonly type: AlertTypeCode;

  constructor(
    readonly alertId: string,
    /** Of the symbol. */
    readonly shortDesc: string,
    symbolCode: string,
    /** "symbol", "watchlist" or "portfolioList" */
    readonly alertUniverse: string,
    readonly active: boolean,
    type: AlertType | AlertTypeCode,
    /** The settings of the criterion as JSON text. */
    readonly values: string,
    /** Milliseconds since the epoch, as `created`. */
    readonly lastTriggeredTime = 0,
    readonly userId = '',
    readonly created = 0,
    readonly exchange = '',
    readonly channels: readonly AlertChannel[] = [],
  ) {
    super();
    this.symbolCode = symbolCode;
    this.exchangeCode = exchange;
    this.type = alertTypeCode(type);
  }
}

/** An alert that went off. */
export class AlertNotificationEntity extends BaseEntity {
  constructor(
    /** None when it was pushed for a price. */
    readonly notificationId: string | undefined,
    /** What happened, as JSON text. */
    readonly notificationBody: string,
    readonly alertObj: AlertEntity,
    /** The user has opened it; who changes that wakes the row. */
    public acknowledged: boolean,
    /** Milliseconds since the epoch. */
    readonly triggeredTime: number,
    /** It was pushed while the application runs. */
    readonly isInAppNotification = false,
  ) {
    super();
  }
}
