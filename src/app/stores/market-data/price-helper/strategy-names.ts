import { OptionStrategyType } from '@protocol/codes/options';
import { isolate } from '@app/core/formatting/isolate';
import { Translations } from '@app/core/localization/translations';
import { isKnownText } from '../quotes/unset-values';

/** What names are made of; a stock entity has all of it. */
export interface NamedStock {
  readonly dispCode: string;
  readonly formattedStrikePrice: string;
  readonly optionSymbolGroupDescription: string;
}

/** A holding or an order. */
export interface StrategyLine {
  readonly exchange: string;
  readonly symbol: string;
  readonly uniqueStrategyID?: string | null;
  readonly optionStrategyType?: OptionStrategyType | number | string;
  readonly displaySymbol?: string;
  readonly holdingsDisplayName?: string;
}

const kinds = { 'Covered Call': 'NAME_COVERED_CALL', Straddle: 'NAME_STRADDLE', Strangle: 'NAME_STRANGLE' } as const;
const NO_STRATEGY: readonly (string | null | undefined)[] = [undefined, null, '', 'NONE', 'null'];

export function strategyLineName(line: StrategyLine, stock: NamedStock): string {
  const { dispCode, formattedStrikePrice: strike } = stock;
  if (NO_STRATEGY.includes(line.uniqueStrategyID)) return dispCode;
  const group = groupOf(stock);
  switch (Number(line.optionStrategyType) as OptionStrategyType) {
    case OptionStrategyType.CoveredCall:
      return `${group ?? dispCode} Covered Call ${strike}`;
    case OptionStrategyType.LongStraddle:
      return group ? `${group} Straddle ${strike}` : `${dispCode} Straddle`;
    case OptionStrategyType.LongStrangle:
      return line.holdingsDisplayName ?? dispCode;
    default:
      return dispCode;
  }
}

/** The name of a strategy of two legs. */
export function multilegStrategyName(first: NamedStock, second: NamedStock, type: number | string): string {
  const group = groupOf(first);
  const name = (kind: string, strikes: string) => (group ? `${group} ${kind} ${strikes}` : `${first.dispCode} ${kind}`);
  switch (Number(type) as OptionStrategyType) {
    case OptionStrategyType.CoveredCall:
      return name('Covered Call', first.formattedStrikePrice);
    case OptionStrategyType.LongStraddle:
      return name('Straddle', first.formattedStrikePrice);
    case OptionStrategyType.LongStrangle:
      return name('Strangle', `${first.formattedStrikePrice}/${second.formattedStrikePrice}`);
    default:
      return first.dispCode;
  }
}

/** Names are made, stored and compared in English; the customer reads them in his language. */
export function strategyNameIn(language: Translations, name: string): string {
  return name.replace(/ (Covered Call|Straddle|Strangle)(?= |$)/, (text, kind: keyof typeof kinds) => {
    const translated = language[kinds[kind]];
    return translated === undefined || translated === kind ? text : ` ${isolate(translated)}`;
  });
}

function groupOf({ optionSymbolGroupDescription }: NamedStock): string | undefined {
  return isKnownText(optionSymbolGroupDescription) ? optionSymbolGroupDescription : undefined;
}
