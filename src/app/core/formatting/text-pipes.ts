/*
 * Opens the formatting functions to templates; most pipes only pass their arguments on, and the
 * two for dates ask the injected DateTexts. All of them are pure, Angular's default, so a
 * transform runs again only when an argument is a new value or reference. A list or record changed
 * in place therefore keeps its old result on screen.
 */
import { Pipe, PipeTransform, inject } from '@angular/core';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { DateInput } from './date-difference';
import { DateTexts } from './date-texts.service';
import { highlightText } from './highlighted-text';
import { ClassifiedSymbol, getTypeBasedOnTCLLevel } from './instrument-type';
import { KeyPart, getLocalizationKeySuffix } from './keys';
import { NO_NUMBER } from './number-text';
import { labelForIntegration, removeSpecialChars, wildCardSearch } from './text-display';

@Pipe({ name: 'wildCardSearch' })
export class WildCardSearchPipe implements PipeTransform {
  /**
   * An omitted caseSensitive arrives as undefined, which lets the default of wildCardSearch apply.
   * An empty query returns the same array, not a copy.
   */
  transform<T>(items: readonly T[], query: string, field?: keyof T, caseSensitive?: boolean): readonly T[] {
    return wildCardSearch(items, query, field, caseSensitive);
  }
}

/** Gives markup, to be bound as such. */
@Pipe({ name: 'highlightedText' })
export class HighlightedTextPipe implements PipeTransform {
  transform(text: string, match: string, wordPrefix?: string, className?: string): string {
    return highlightText(text, match, wordPrefix, className);
  }
}

@Pipe({ name: 'localizationKeySuffix' })
export class LocalizationKeySuffixPipe implements PipeTransform {
  transform(code: KeyPart): string {
    return getLocalizationKeySuffix(code);
  }
}

@Pipe({ name: 'getTypeBasedOnTCLLevel' })
export class GetTypeBasedOnTclLevelPipe implements PipeTransform {
  transform(symbol: ClassifiedSymbol): InstrumentTypeKey {
    return getTypeBasedOnTCLLevel(symbol);
  }
}

/** Null for a partner without a text of his own. */
@Pipe({ name: 'getLabelforIntegration' })
export class GetLabelForIntegrationPipe implements PipeTransform {
  transform(text: string, integrationType: string | null): string | null {
    return labelForIntegration(text, integrationType);
  }
}

@Pipe({ name: 'daysDiff' })
export class DaysDiffPipe implements PipeTransform {
  private readonly dateTexts = inject(DateTexts);

  transform(from: DateInput, to: DateInput): string {
    return this.dateTexts.getDaysDiffBetweenTwoDates(from, to);
  }
}

@Pipe({ name: 'yearMonthDiff' })
export class YearMonthDiffPipe implements PipeTransform {
  private readonly dateTexts = inject(DateTexts);

  transform(date: DateInput, other?: DateInput): string {
    return this.dateTexts.getYearsAndMonthsDiffBetweenTwoDays(date, other);
  }
}

@Pipe({ name: 'removeSpecialChars' })
export class RemoveSpecialCharsPipe implements PipeTransform {
  transform(text: string): string {
    return removeSpecialChars(text);
  }
}

@Pipe({ name: 'replaceDisplayString' })
export class ReplaceDisplayStringPipe implements PipeTransform {
  transform(value: string | number | null | undefined, replaced: string, replacement: string | number): string {
    // The replacement is given as a function because replaceAll reads patterns such as "$&" in a
    // replacement string; this way they are inserted literally.
    return String(value ?? '').replaceAll(replaced, () => String(replacement));
  }
}

@Pipe({ name: 'validateEmpty' })
export class ValidateEmptyPipe implements PipeTransform {
  transform(text: string | number | null | undefined): string {
    // The test is made on the text, not on the value, so 0 is shown as "0" and only null,
    // undefined and the empty string become NO_NUMBER.
    return String(text ?? '') || NO_NUMBER;
  }
}

/** The keys of a record or a map, in order. */
@Pipe({ name: 'ObjNgFor' })
export class ObjNgForPipe implements PipeTransform {
  transform(record: object | null | undefined): readonly string[] {
    // Object.keys finds nothing in a Map, as its entries are no properties, hence the separate
    // branch. A Map keeps the order of insertion, but a record lists integer-like keys first,
    // ascending: b, 2, 1 comes out as 1, 2, b.
    return record instanceof Map ? Array.from(record.keys(), String) : Object.keys(record ?? {});
  }
}
