import { AlertExpiry, AlertOperator, AlertPeriod, AlertPriceField, AlertTypeCode } from '@protocol/codes/alerts';
import { writeDate } from '@app/core/formatting/date-pattern';
import { TranslationKey, Translations } from '@app/core/localization/translations';
import { AlertEntity, AlertNotificationEntity } from './alert-entity';
import { isPriceAlert } from './alert-type';
import { DescribeSymbol } from './alert-readers';
import { AlertSettings, Occurrence, readOccurrence, settingsOf } from './alert-settings';

export interface AlertTexts {
  readonly language: Translations;
  readonly describeSymbol: DescribeSymbol;
}

type Labels = Readonly<Record<string, TranslationKey | undefined>>;

const typeLabels: Labels = {
  [AlertTypeCode.Earnings]: 'EARNINGS',
  [AlertTypeCode.News]: 'NEWS',
  [AlertTypeCode.Options]: 'OPTIONS',
  [AlertTypeCode.AnalystRating]: 'ANALYST_RATING',
  [AlertTypeCode.SupportResistanceBreaking]: 'SUPPORT_RESISTANCE_BREAKING',
  [AlertTypeCode.TradingSignals]: 'TRADING_SIGNALS',
  [AlertTypeCode.TradingTransactions]: 'TRADING_TRANSACTIONS',
};

const fieldLabels: Labels = {
  [AlertPriceField.Change]: 'CHANGE',
  [AlertPriceField.PercentChange]: 'PER_CHANGE',
  [AlertPriceField.Close]: 'CLOSE',
  [AlertPriceField.High]: 'HIGH',
  [AlertPriceField.Last]: 'LAST',
  [AlertPriceField.Low]: 'LOW',
  [AlertPriceField.Open]: 'OPEN',
  [AlertPriceField.Volume]: 'VOLUME',
  [AlertPriceField.Vwap]: 'VWAP',
};

const periodLabels: Labels = {
  [AlertPeriod.OneMinute]: 'PERIODICITY_MINUTE_SHORT',
  [AlertPeriod.FiveMinutes]: 'PERIODICITY_5_MINUTE_SHORT',
  [AlertPeriod.TenMinutes]: 'PERIODICITY_10_MINUTE_SHORT',
  [AlertPeriod.FifteenMinutes]: 'PERIODICITY_15_MINUTE_SHORT',
  [AlertPeriod.ThirtyMinutes]: 'PERIODICITY_30_MINUTE_SHORT',
  [AlertPeriod.OneHour]: 'PERIODICITY_60_MINUTE_SHORT',
  [AlertPeriod.Daily]: 'DAILY',
};

const expiryLabels: Labels = {
  [AlertExpiry.OneWeek]: 'ONE_WEEK',
  [AlertExpiry.TwoWeeks]: 'PERIOD_2_WEEKS',
  [AlertExpiry.OneMonth]: 'PERIOD_1_MONTH',
};

/** The lines in which the user reads an alert, or the notification that it raised. */
export function alertLines(
  texts: AlertTexts,
  alert: AlertEntity | null | undefined,
  notification?: AlertNotificationEntity | null,
): string[] | undefined {
  const source = notification?.alertObj ?? alert;
  if (!source) return undefined;
  const settings = settingsOf(source);
  const occurrence = notification ? readOccurrence(notification.notificationBody) : {};
  if (!isPriceAlert(source.type)) return [otherLine(texts, source, settings, occurrence)];
  const text = notification
    ? `${notificationText(texts.language, notification, settings, occurrence)} GMT`
    : fill(texts.language.ACTIVE_ALERT_PRICE_DATA, priceParts(texts.language, source.symbolCode, settings));
  return text.split('|NewLine|');
}

function notificationText(
  language: Translations,
  { alertObj, triggeredTime }: AlertNotificationEntity,
  settings: AlertSettings,
  occurrence: Occurrence,
): string {
  const time = triggeredTime || settings.created;
  return fill(language.PRICE_ALERT_NOTIFICATION_DATA, [
    ...priceParts(language, occurrence.symbol ?? settings.symbol ?? alertObj.symbolCode, settings),
    ['RecentValue', String(occurrence.realValue ?? settings.realValue ?? '')],
    ['DateMonthHourMinute', time ? writeDate(time, 'DD MMM YYYY HH:mm') : ''],
  ]);
}

type Part = readonly [placeholder: string, text: string];

function priceParts(language: Translations, symbol: string, settings: AlertSettings): Part[] {
  const { field = '', period = '', operator, value = '', expiry = '', recurring = '' } = settings;
  const label = (labels: Labels, code: string, usual?: TranslationKey) => language[labels[code] ?? usual ?? ''] ?? '';
  const isGreater = operator === AlertOperator.GreaterThan;
  return [
    ['Period', label(periodLabels, period)],
    ['Symbol', symbol],
    // The templates name it twice.
    ['Field', label(fieldLabels, field)],
    ['Field', label(fieldLabels, field)],
    ['Operator', isGreater ? language.GREATER_THAN_OR_EQUALS : language.LESS_THAN_OR_EQUALS],
    ['Value', String(value)],
    ['Expiry', label(expiryLabels, expiry, 'PERIOD_2_MONTHS')],
    ['Recurring', String(recurring)],
  ];
}

/** Each part fills the first of its placeholders that is left. */
function fill(template: string, parts: readonly Part[]): string {
  return parts.reduce((text, [placeholder, part]) => text.replace(`|${placeholder}|`, () => part), template);
}

function otherLine(texts: AlertTexts, alert: AlertEntity, settings: AlertSettings, occurrence: Occurrence): string {
  const label = typeLabels[alert.type];
  const subject = describeUniverse(texts, alert, settings, occurrence);
  return [label && texts.language[label], subject].filter(part => !!part).join(': ');
}

function describeUniverse(
  { language, describeSymbol }: AlertTexts,
  { alertUniverse, exchange, symbolCode }: AlertEntity,
  { watchLists }: AlertSettings,
  { symbol = symbolCode, exchange: place = exchange }: Occurrence,
): string {
  if (alertUniverse === 'portfolioList') return language.PORTFOLIO;
  if (alertUniverse === 'watchlist') return watchLists?.[0] ?? '';
  return place && symbol ? describeSymbol(place, symbol) : symbol;
}
