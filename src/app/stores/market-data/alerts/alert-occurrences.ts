/*
 * Words in one line what set off an alert of a kind other than price. `occurrenceLine` picks a
 * writer by type code and hands it the occurrence that was read from the notification's body. A
 * writer may return undefined when the details it needs are absent; that, like a kind without a
 * writer, becomes an empty text, and `alertLines` then leaves the line out.
 */
import { AlertTypeCode } from '@protocol/codes/alerts';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { TranslationKey, Translations } from '@app/core/localization/translations';
import { Occurrence } from './alert-settings';

/** The names of analysts' companies and ratings by their codes. */
export interface AnalystNames {
  getAnalystGrades(code: string): string | undefined;
  getAnalystCompanyName(code: string): string | undefined;
}

interface Names {
  readonly language: Translations;
  readonly analystNames: AnalystNames;
}

type WriteLine = (occurrence: Occurrence, names: Names) => string | undefined;

/**
 * Price alerts have no entry, because `alertLines` fills a template for them and never comes here.
 */
const writers: Readonly<Partial<Record<AlertTypeCode, WriteLine>>> = {
  [AlertTypeCode.Earnings]: ({ date }) => day(date),
  [AlertTypeCode.News]: ({ title }) => title,
  [AlertTypeCode.Options]: ({ expiryDate }, { language }) =>
    expiryDate && `${language.EXPIRY_DATE}: ${day(expiryDate) ?? ''}`,
  // A name that isn't found is dropped together with the colon, so a rating can stand without its
  // company.
  [AlertTypeCode.AnalystRating]: ({ firm = '', grade = '' }, { analystNames }) =>
    [analystNames.getAnalystCompanyName(firm), analystNames.getAnalystGrades(grade)].filter(Boolean).join(': '),
  [AlertTypeCode.SupportResistanceBreaking]: (occurrence, { language }) => levelText(occurrence, language),
  [AlertTypeCode.TradingSignals]: ({ patterns = {} }, { language }) =>
    patternTexts(patterns, language).join(language.LIST_SEPARATOR),
  [AlertTypeCode.TradingTransactions]: orderText,
};

/**
 * Keys must be in lower case, since names are lowered before the search.
 */
const patternLabels: Readonly<Record<string, TranslationKey>> = {
  key_level_breakout: 'KEY_LEVEL_BREAKOUT',
  completed_chart_pattern: 'COMPLETED_CHART_PATTERNS',
  completed_chart_patterns: 'COMPLETED_CHART_PATTERNS',
  key_level_approach: 'KEY_LEVEL_APPROACH',
};

/** What has set off an alert of another kind than price; empty when the message doesn't say. */
export function occurrenceLine(names: Names, type: AlertTypeCode, occurrence: Occurrence): string {
  return writers[type]?.(occurrence, names) ?? '';
}

function day(text: string | undefined): string | undefined {
  // A missing text stays undefined, and one that can't be read as a date is shown as it came.
  const time = text ? readDate(text, 'YYYYMMDD') : NaN;
  return Number.isNaN(time) ? text : writeDate(time, dateTimeFormats.defaultDateFormat);
}

function levelText({ early, breakOut, sr }: Occurrence, language: Translations): string | undefined {
  // `early` goes before `breakOut`. With `early` false, `breakOut` and `sr` true the key is
  // `PASSED_RESISTANCE`; with neither move there is no line.
  const move = early ? 'TOUCHES' : breakOut ? 'PASSED' : undefined;
  return move && language[`${move}_${sr ? 'RESISTANCE' : 'SUPPORT'}`];
}

function patternTexts(patterns: Readonly<Record<string, string>>, language: Translations): readonly string[] {
  return Object.entries(patterns).flatMap(([key, value]) => {
    // A key of digits is a mere position, so the value holds the pattern's name. For `{
    // Completed_Chart_Pattern: 'x', Chart_Type: 'Wedge' }` the first entry gives "Wedge" in place
    // of the general label, and the second has no label and adds nothing.
    const label = patternLabels[(/^\d+$/.test(key) ? value : key).toLowerCase()];
    const chart = label === 'COMPLETED_CHART_PATTERNS' ? patterns['Chart_Type'] : undefined;
    return chart ?? (label ? language[label] : []);
  });
}

function orderText({ side = '', quantity, price }: Occurrence, { language }: Names): string | undefined {
  // Without a quantity there is no order to tell of; a missing price only leaves its place empty.
  if (quantity === undefined) return undefined;
  const parts: Readonly<Record<string, string>> = {
    Side: language[LocalizationKeyPrefix.OrderSide + getLocalizationKeySuffix(side)] ?? '',
    Quantity: formatQtyValue(quantity),
    Price: price === undefined ? '' : formatQtyValue(price),
  };
  // Replaces every placeholder in one pass, and one without a part becomes empty instead of
  // staying visible.
  return language.ALERT_ORDER_FILLED.replace(/\|(\w+)\|/g, (_, name: string) => parts[name] ?? '');
}
