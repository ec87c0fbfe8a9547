/*
 * Words an alert, or the notification it raised, as lines of text. Price alerts fill the
 * placeholders of a translated template, which is then cut into lines; other kinds get a title
 * line followed by either their settings or what happened. Settings are read from the alert's
 * `values` and the occurrence from the notification's body, and where both name a symbol, exchange
 * or figure the occurrence wins. Nothing is kept between calls: language, symbol names and
 * currencies come in with `AlertTexts`.
 */
import { AlertOperator, AlertUniverse } from '@protocol/codes/alerts';
import { writeDate } from '@app/core/formatting/date-pattern';
import { isolate } from '@app/core/formatting/isolate';
import { formatQtyValue, withUnit } from '@app/core/formatting/number-text';
import { Translations } from '@app/core/localization/translations';
import { FIRST_WATCHLIST_NAME } from '@app/core/preferences/default-preferences';
import {
  NamedCode,
  criterionOf,
  expiryPeriods,
  fieldsList,
  fieldsWithoutUnit,
  intervalPeriods,
} from './alert-criteria';
import { AlertEntity, AlertNotificationEntity } from './alert-entity';
import { isPriceAlert } from './alert-type';
import { DescribeSymbol } from './alert-readers';
import { AnalystNames, occurrenceLine } from './alert-occurrences';
import { settingLines } from './alert-setting-lines';
import { AlertSettings, Occurrence, readOccurrence, settingsOf } from './alert-settings';

export interface AlertTexts {
  readonly language: Translations;
  readonly describeSymbol: DescribeSymbol;
  /** Gives what the prices of a symbol count. */
  readonly currencyOf: DescribeSymbol;
  readonly analystNames: AnalystNames;
}

/** The lines in which the user reads an alert, or the notification that it raised. */
export function alertLines(
  texts: AlertTexts,
  alert: AlertEntity | null | undefined,
  notification?: AlertNotificationEntity | null,
): string[] | undefined {
  // A notification brings its own alert, which goes before the one passed in.
  const source = notification?.alertObj ?? alert;
  if (!source) return undefined;
  const settings = settingsOf(source);
  // Throws when the body is no JSON. The body of a pushed price notification is a single object
  // instead of a list, so this gives an empty occurrence and the values below fall back on
  // `settings`, into which the push was merged.
  const occurrence = notification ? readOccurrence(notification.notificationBody) : {};
  if (!isPriceAlert(source.type)) {
    // Undefined without a notification and empty when the message doesn't say what happened; the
    // line is left out in both cases.
    const happened = notification && occurrenceLine(texts, source.type, occurrence);
    return [
      otherLine(texts, source, occurrence),
      ...(notification ? [] : settingLines(texts.language, source)),
      ...(happened ? [subjectIn(texts, source, occurrence) + happened] : []),
    ];
  }
  const { language } = texts;
  const { exchange = source.exchange, symbol = source.symbolCode } = occurrence;
  // A currency is asked for only when exchange and symbol are both known and the field is a price;
  // a volume or a percentage stays a bare number.
  const hasUnit = exchange && symbol && !fieldsWithoutUnit.includes(settings.field);
  const write = figureWriter(hasUnit ? texts.currencyOf(exchange, symbol) : '');
  const text = notification
    ? `${notificationText(language, notification, settings, occurrence, write)} GMT`
    : fill(
        language.ACTIVE_ALERT_PRICE_DATA,
        priceParts(language, listName(language, source) ?? source.symbolCode, settings, write),
      );
  // The marker is no part that `fill` knows, so it survives the filling. A template without it
  // gives one line.
  return text.split('|NewLine|');
}

function notificationText(
  language: Translations,
  { alertObj, triggeredTime }: AlertNotificationEntity,
  settings: AlertSettings,
  occurrence: Occurrence,
  write: FigureWriter,
): string {
  // `||` and not `??`, because a push without a trigger time carries 0, which must give way to
  // `created`.
  const time = triggeredTime || settings.created;
  return fill(language.PRICE_ALERT_NOTIFICATION_DATA, [
    ...priceParts(language, occurrence.symbol ?? settings.symbol ?? alertObj.symbolCode, settings, write),
    ['RecentValue', write(occurrence.realValue ?? settings.realValue)],
    ['DateMonthHourMinute', time ? writeTime(language, time) : ''],
  ]);
}

function writeTime(language: Translations, time: number): string {
  const text = writeDate(time, 'DD MMM YYYY HH:mm');
  // Swaps the first capitalised three-letter word for its translation: "05 Mar" looks up `MAR`,
  // and keeps "Mar" when the language has no such key.
  return text.replace(/[A-Z][a-z]{2}/, month => language[month.toUpperCase()] ?? month);
}

type Part = readonly [placeholder: string, text: string];

function priceParts(language: Translations, symbol: string, settings: AlertSettings, write: FigureWriter): Part[] {
  const { field, period, operator, value, expiry, recurring } = settings;
  // An unknown code falls back on the key `usual`: without an expiry the text is that of
  // `PERIOD_2_MONTHS`.
  const label = (list: readonly NamedCode[], code: string | undefined, usual = '') =>
    language[list.find(({ id }) => id === code)?.lanKey ?? usual] ?? '';
  const isGreater = operator === AlertOperator.GreaterThan;
  return [
    ['Period', label(intervalPeriods, period)],
    // Its Latin letters would turn an Arabic sentence that begins with them.
    ['Symbol', isolate(symbol)],
    // The templates name it twice.
    ['Field', label(fieldsList, field)],
    ['Field', label(fieldsList, field)],
    ['Operator', isGreater ? language.GREATER_THAN_OR_EQUALS : language.LESS_THAN_OR_EQUALS],
    ['Value', write(value)],
    ['Expiry', label(expiryPeriods, expiry, 'PERIOD_2_MONTHS')],
    ['Recurring', String(recurring) === 'true' ? language.ALERT_REPEATS : language.ALERT_ONCE],
  ];
}

type FigureWriter = (value: number | undefined) => string;

/**
 * Zero is written like other figures; only undefined gives an empty text, and that gets no unit.
 * Figure and unit are isolated together so that they stay side by side in right-to-left text.
 */
function figureWriter(unit: string): FigureWriter {
  return value => {
    const figure = value === undefined ? '' : formatQtyValue(value);
    return figure && unit ? isolate(withUnit(figure, unit)) : figure;
  };
}

/** Each part fills the first of its placeholders that is left. */
function fill(template: string, parts: readonly Part[]): string {
  // The replacement is a function because `replace` gives a meaning to `$` sequences in a plain
  // string; a part that contains `$&` would otherwise bring the placeholder back. A part without a
  // placeholder left changes nothing, which is why a name used twice needs two parts.
  return parts.reduce((text, [placeholder, part]) => text.replace(`|${placeholder}|`, () => part), template);
}

function otherLine(texts: AlertTexts, alert: AlertEntity, occurrence: Occurrence): string {
  const kind = criterionOf(alert.type);
  const subject = describeUniverse(texts, alert, occurrence);
  // For an unknown kind only the subject remains, without a colon.
  return [kind && texts.language[kind.lanKey], subject].filter(part => !!part).join(': ');
}

function describeUniverse(
  { language, describeSymbol }: AlertTexts,
  alert: AlertEntity,
  { symbol = alert.symbolCode, exchange = alert.exchange }: Occurrence,
): string {
  // Compared with undefined, since a watchlist without a name gives an empty text and is still a
  // list.
  const list = listName(language, alert);
  if (list !== undefined) return list;
  return exchange && symbol ? describeSymbol(exchange, symbol) : symbol;
}

/** Which symbol of a list it was. */
function subjectIn({ language, describeSymbol }: AlertTexts, alert: AlertEntity, occurrence: Occurrence): string {
  const { exchange, symbol } = occurrence;
  // The title line of a list alert names just the list, so the symbol goes before what happened.
  // For a single symbol this is empty, as the title has named it already.
  return listName(language, alert) !== undefined && exchange && symbol ? `${describeSymbol(exchange, symbol)}: ` : '';
}

/** The list of symbols that an alert watches; undefined when it watches one symbol. */
export function listName(language: Translations, alert: AlertEntity): string | undefined {
  if (alert.alertUniverse === String(AlertUniverse.Portfolio)) return language.PORTFOLIO;
  if (alert.alertUniverse !== String(AlertUniverse.Watchlist)) return undefined;
  // Only the first watchlist is named, even when the alert holds several.
  const name = settingsOf(alert).watchLists?.[0] ?? '';
  return name === FIRST_WATCHLIST_NAME ? language.MY_WATCHLIST : name;
}
