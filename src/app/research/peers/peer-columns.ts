/*
 * Describes the columns of a table of peers: which field each one reads, how its value becomes
 * text and from what width it is shown. Scores and ratios are written by their own formatters, the
 * coded columns turn a code into a text through a lookup. The helpers at the end serve these
 * definitions alone.
 */
import { TrendStrength } from '@protocol/codes/research';
import { NO_NUMBER, formatNumber } from '@app/core/formatting/number-text';
import { LocalizationService } from '@app/core/localization/localization.service';
import { TranslationKey } from '@app/core/localization/translations';
import { Peer, Score } from '@app/stores/market-data/profiles/peer-scores';
import { trendTexts } from '@app/stores/market-data/profiles/trend-texts';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { code, percent, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { analystLevels } from '../scores/analyst-levels';

export const peerColumns: readonly GridColumn<Peer>[] = [
  text('name', 'COMPANY', { width: 138, cellClass: 'strong', staysInView: true }),
  {
    field: 'score',
    lanKey: 'SMART_SCORE',
    width: 60,
    headerClass: 'num',
    cellClass: 'num',
    // An empty score is written as NO_NUMBER, while a row without data stays blank. A score of 7
    // is written as 7 and gets the class us-score-7; an empty one matches none of the ten rules.
    valueFormatter: ({ data }) => String(data?.score === '' ? NO_NUMBER : (data?.score ?? '')),
    cellClassRules: Object.fromEntries(
      Array.from({ length: 10 }, (_, index) => [
        `us-score-${index + 1}`,
        ({ value }: { readonly value?: Score }) => value === index + 1,
      ]),
    ),
  },
  code('consensus', '', 'CONSENSUS', { width: 90, codeOf: ({ consensus }) => levelOf(consensus)?.text ?? '' }),
  code('technical', '', 'TREND', {
    width: 110,
    fitsFrom: 480,
    codeOf: ({ technical }) => trendTexts[technical as TrendStrength],
  }),
  ratio('PERatio', 'PRICE_TO_EARNINGS', 98),
  ratio('PBRatio', 'PRICE_TO_BOOK', 118),
  percent('DY', 'DIVIDEND_YIELD', { width: 90, fitsFrom: 560 }),
  code('valuationRatio', '', 'VALUATION', {
    width: 120,
    fitsFrom: 420,
    codeOf: ({ valuationRatio }) => valuationRatio,
  }),
];

/**
 * A consensus that is not a number, or has no level of its own, gives undefined, which the column
 * turns into an empty text.
 */
function levelOf(consensus: Peer['consensus']) {
  return typeof consensus === 'number' ? analystLevels[consensus] : undefined;
}

/** Nobody pays for losses. */
function ratio(field: 'PERatio' | 'PBRatio', lanKey: TranslationKey, width: number): GridColumn<Peer> {
  return {
    field,
    lanKey,
    width,
    fitsFrom: 560,
    headerClass: 'num',
    cellClass: 'num',
    // The language is looked up through the cell on each call, since this is a plain function that
    // cannot inject. A ratio of -3 or 0 gives the NM text; one that is undefined is no loss and
    // goes to formatNumber like 15.2 does.
    valueFormatter: ({ data, ...cell }) => {
      const value = data?.[field];
      const isLoss = value !== undefined && value <= 0;
      return isLoss ? (serviceOf(cell as Cell, LocalizationService)?.language.NM ?? '') : formatNumber(value, 2);
    },
  };
}
