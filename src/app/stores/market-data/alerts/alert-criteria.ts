/*
 * Lists the kinds of alert a customer can set, with the codes, translation keys and starting
 * settings that belong to each. The tables are constant data, and the two functions at the end
 * search them or test an alert against them. A stored alert carries a type code and a JSON text of
 * settings: the code leads to a criterion, and the criterion's tick groups say which of those
 * settings are written out as ticks. The same tables give the text builders their names for
 * fields, periods and expiries, so an entry taken out here also loses its wording in alerts that
 * are already stored.
 */
import {
  AlertExpiry,
  AlertOperator,
  AlertPeriod,
  AlertPriceField,
  AlertType,
  AlertTypeCode,
  AlertUniverse,
} from '@protocol/codes/alerts';
import { AlertTriggers } from '@protocol/price/alert-records';
import { TranslationKey } from '@app/core/localization/translations';
import { AlertEntity } from './alert-entity';

/** A code that the customer reads, or chooses, by its name. */
export interface NamedCode<Code = string> {
  /**
   * Compared strictly with the code found in an alert. In a tick group it is instead the name of
   * the setting to look up.
   */
  readonly id: Code;
  /**
   * Key into the translations; the text itself is looked up only when a line is written, in the
   * language passed in at that moment.
   */
  readonly lanKey: TranslationKey;
}

/** Settings that are ticked. Their names stand in the stored alert. */
export interface TickGroup {
  readonly lanKey: TranslationKey;
  /** Without one of them the alert would never speak. */
  readonly isNeeded: boolean;
  /**
   * Each `id` must equal a key of the criterion's `settings`. Ids are plain strings, so the
   * compiler doesn't notice when the two drift apart, and a tick with a wrong id would count as
   * not ticked.
   */
  readonly ticks: readonly NamedCode[];
}

/** Settings under the names by which they are stored. */
export type AlertSettingValues = Readonly<Record<string, string | boolean | undefined>>;

/** A kind of alert. */
export interface AlertCriterion extends NamedCode<AlertType> {
  /**
   * What `criterionOf` searches by. An `AlertEntity` turns its type into this form when it is
   * built, so `id` isn't used for that search.
   */
  readonly code: AlertTypeCode;
  /**
   * Also the fallback for a listed alert that names neither a universe nor a symbol.
   */
  readonly universe: AlertUniverse;
  /** What a new alert is set to. */
  readonly settings: AlertSettingValues;
  /**
   * Empty when the kind has nothing to tick, as for prices and news; no tick lines are written
   * then.
   */
  readonly tickGroups: readonly TickGroup[];
}

/**
 * A field code that isn't listed here finds no name when the line of a price alert is written.
 */
export const fieldsList: readonly NamedCode<AlertPriceField>[] = [
  { id: AlertPriceField.Change, lanKey: 'CHANGE' },
  { id: AlertPriceField.PercentChange, lanKey: 'PER_CHANGE' },
  { id: AlertPriceField.Close, lanKey: 'CLOSE_PRICE' },
  { id: AlertPriceField.High, lanKey: 'HIGH' },
  { id: AlertPriceField.Last, lanKey: 'LAST' },
  { id: AlertPriceField.Low, lanKey: 'LOW' },
  { id: AlertPriceField.Open, lanKey: 'OPEN' },
  { id: AlertPriceField.Volume, lanKey: 'VOLUME' },
  { id: AlertPriceField.Vwap, lanKey: 'VWAP' },
];

/** Their figures are no prices. */
export const fieldsWithoutUnit: readonly unknown[] = [AlertPriceField.PercentChange, AlertPriceField.Volume];

/**
 * The names include equality, though the codes speak only of greater and less. The text of a price
 * alert picks between the same two names without searching this list, and words whatever isn't
 * `GreaterThan` as less than or equal, so a third operator would need a change there too.
 */
export const operators: readonly NamedCode<AlertOperator>[] = [
  { id: AlertOperator.GreaterThan, lanKey: 'GREATER_THAN_OR_EQUALS' },
  { id: AlertOperator.LessThan, lanKey: 'LESS_THAN_OR_EQUALS' },
];

/**
 * Searched by the `period` setting of a price alert.
 */
export const intervalPeriods: readonly NamedCode<AlertPeriod>[] = [
  { id: AlertPeriod.OneMinute, lanKey: 'PERIODICITY_MINUTE_SHORT' },
  { id: AlertPeriod.FiveMinutes, lanKey: 'PERIODICITY_5_MINUTE_SHORT' },
  { id: AlertPeriod.TenMinutes, lanKey: 'PERIODICITY_10_MINUTE_SHORT' },
  { id: AlertPeriod.FifteenMinutes, lanKey: 'PERIODICITY_15_MINUTE_SHORT' },
  { id: AlertPeriod.ThirtyMinutes, lanKey: 'PERIODICITY_30_MINUTE_SHORT' },
  { id: AlertPeriod.OneHour, lanKey: 'PERIODICITY_60_MINUTE_SHORT' },
  { id: AlertPeriod.Daily, lanKey: 'DAILY' },
];

/**
 * An expiry that isn't found here is worded with the key `PERIOD_2_MONTHS`, while a new price
 * alert starts at one week.
 */
export const expiryPeriods: readonly NamedCode<AlertExpiry>[] = [
  { id: AlertExpiry.OneWeek, lanKey: 'ONE_WEEK' },
  { id: AlertExpiry.TwoWeeks, lanKey: 'PERIOD_2_WEEKS' },
  { id: AlertExpiry.OneMonth, lanKey: 'PERIOD_1_MONTH' },
  { id: AlertExpiry.TwoMonths, lanKey: 'PERIOD_2_MONTHS' },
];

/**
 * Values of the `selectedCategory` setting. A new news alert starts with `ALL`, which is found
 * here and so gets a category line; an alert without that setting gets none.
 */
export const categoryList: readonly NamedCode[] = [
  { id: 'ALL', lanKey: 'ALL' },
  { id: 'NEWS', lanKey: 'NEWS' },
  { id: 'ANNOUNCEMENTS', lanKey: 'ANNOUNCEMENTS' },
];

/** Whether an alert speaks when a price comes to a level, or only once it has gone through. */
export const levelTimings: readonly NamedCode[] = [
  { id: 'true', lanKey: 'LEVEL_TOUCHED' },
  { id: 'false', lanKey: 'LEVEL_PASSED' },
];

/**
 * Has a name of its own besides being the first entry of `criterionList`. There is no `value`
 * among its settings, and an alert that lacks one is written with an empty figure.
 */
export const priceCriterion: AlertCriterion = {
  id: AlertType.StocksPrices,
  code: AlertTypeCode.StocksPrices,
  lanKey: 'STOCKS_PRICES',
  universe: AlertUniverse.Symbol,
  settings: {
    field: AlertPriceField.Last,
    operator: AlertOperator.GreaterThan,
    period: AlertPeriod.OneMinute,
    expiry: AlertExpiry.OneWeek,
    recurring: false,
  },
  tickGroups: [],
};

/**
 * Codes must stay unique, because the search stops at the first match. Setting names are those of
 * the stored JSON, so they have to keep their spelling or stored alerts lose the setting. For
 * example, the starting settings for support and resistance, with `earlyTiming` 'true',
 * `intervalsSixtyMins` true and `intervalsDaily` false, are worded as one timing line
 * (`LEVEL_TOUCHED`) and one interval line that names `INTERVAL_HOUR` alone.
 */
export const criterionList: readonly AlertCriterion[] = [
  priceCriterion,
  {
    id: AlertType.Earnings,
    code: AlertTypeCode.Earnings,
    lanKey: 'EARNINGS',
    universe: AlertUniverse.Symbol,
    settings: {
      oneWeakLeadTime: false,
      threeDayLeadTime: false,
      oneDayLeadTime: false,
      dividends: false,
    } satisfies AlertTriggers,
    tickGroups: [
      {
        lanKey: 'TRIGGER',
        isNeeded: true,
        ticks: [
          { id: 'oneWeakLeadTime', lanKey: 'ONE_WEEK_BEFORE' },
          { id: 'threeDayLeadTime', lanKey: 'THREE_DAYS_BEFORE' },
          { id: 'oneDayLeadTime', lanKey: 'ONE_DAY_BEFORE' },
          { id: 'dividends', lanKey: 'DIVIDENDS' },
        ],
      },
    ],
  },
  {
    id: AlertType.News,
    code: AlertTypeCode.News,
    lanKey: 'NEWS',
    universe: AlertUniverse.Symbol,
    settings: { selectedCategory: 'ALL', frequency: 'IMMEDIATE' } satisfies AlertTriggers,
    tickGroups: [],
  },
  {
    id: AlertType.Options,
    code: AlertTypeCode.Options,
    lanKey: 'OPTIONS',
    universe: AlertUniverse.Portfolio,
    settings: { optionsExpiry: false } satisfies AlertTriggers,
    tickGroups: [{ lanKey: 'TRIGGER', isNeeded: true, ticks: [{ id: 'optionsExpiry', lanKey: 'OPTIONS_EXPIRY' }] }],
  },
  {
    id: AlertType.AnalystRating,
    code: AlertTypeCode.AnalystRating,
    lanKey: 'ANALYST_RATING',
    universe: AlertUniverse.Symbol,
    settings: { consensusTargetChange: false, analystUpdate: false } satisfies AlertTriggers,
    tickGroups: [
      {
        lanKey: 'TRIGGER',
        isNeeded: true,
        ticks: [
          { id: 'consensusTargetChange', lanKey: 'CONSENSUS_TARGET_CHANGE' },
          { id: 'analystUpdate', lanKey: 'ANALYST_UPDATE' },
        ],
      },
    ],
  },
  {
    id: AlertType.SupportResistanceBreaking,
    code: AlertTypeCode.SupportResistanceBreaking,
    lanKey: 'SUPPORT_RESISTANCE_BREAKING',
    universe: AlertUniverse.Symbol,
    settings: { earlyTiming: 'true', intervalsSixtyMins: true, intervalsDaily: false } satisfies AlertTriggers,
    tickGroups: [
      {
        lanKey: 'INTERVAL',
        isNeeded: true,
        ticks: [
          { id: 'intervalsSixtyMins', lanKey: 'INTERVAL_HOUR' },
          { id: 'intervalsDaily', lanKey: 'INTERVAL_DAY' },
        ],
      },
    ],
  },
  {
    id: AlertType.TradingSignals,
    code: AlertTypeCode.TradingSignals,
    lanKey: 'TRADING_SIGNALS',
    universe: AlertUniverse.Symbol,
    settings: {
      isCompletedChartPattens: true,
      isKeyLevelBreakout: false,
      isKeyLevelApproach: false,
      dailyIntervalEnabled: false,
      weeklyIntervalEnabled: false,
    } satisfies AlertTriggers,
    tickGroups: [
      {
        lanKey: 'TRIGGER',
        isNeeded: true,
        ticks: [
          { id: 'isCompletedChartPattens', lanKey: 'COMPLETED_CHART_PATTERNS' },
          { id: 'isKeyLevelBreakout', lanKey: 'KEY_LEVEL_BREAKOUT' },
          { id: 'isKeyLevelApproach', lanKey: 'KEY_LEVEL_APPROACH' },
        ],
      },
      {
        lanKey: 'INTERVAL',
        isNeeded: false,
        ticks: [
          { id: 'dailyIntervalEnabled', lanKey: 'INTERVAL_DAY' },
          { id: 'weeklyIntervalEnabled', lanKey: 'ONE_WEEK' },
        ],
      },
    ],
  },
  {
    id: AlertType.TradingTransactions,
    code: AlertTypeCode.TradingTransactions,
    lanKey: 'TRADING_TRANSACTIONS',
    universe: AlertUniverse.Portfolio,
    settings: { sendNotification: true } satisfies AlertTriggers,
    tickGroups: [
      {
        lanKey: 'ORDERS_FILL_NOTIFICATION',
        isNeeded: true,
        ticks: [{ id: 'sendNotification', lanKey: 'SEND_NOTIFICATION' }],
      },
    ],
  },
];

/** What another version has made can be read and deleted here, but not worded anew. */
export function isKnownAlert({ type, alertUniverse }: AlertEntity): boolean {
  // Both halves must be known. A record that came without a type is given `AlertTypeCode.All`,
  // which has no criterion, so it counts as unknown.
  return !!criterionOf(type) && Object.values<string>(AlertUniverse).includes(alertUniverse);
}

/** Undefined for a code that this version doesn't know. */
export function criterionOf(code: AlertTypeCode): AlertCriterion | undefined {
  return criterionList.find(criterion => criterion.code === code);
}
