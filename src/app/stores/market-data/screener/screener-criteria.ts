import { recordsIn } from '@protocol/price/answer-sections';

/** One condition of a criterion as the page offers it. */
export interface ScreenerChoice {
  readonly ID: string;
  readonly LABEL: string;
  /** The rule that is sent when it is chosen. */
  readonly FORMULA: string;
  /** The result field on which it sorts; may be empty. */
  readonly SORT_OPT: string;
}

interface CriterionTexts {
  readonly ID: string;
  readonly LABEL: string;
  readonly TOOLTIP?: string;
}

export interface ScreenerCriterion extends CriterionTexts {
  readonly SUBCAT: readonly ScreenerChoice[];
  /** Id of the chosen condition; the page writes it. */
  SELECTED: string;
}

/** A card of the page. "DESC" holds no criteria: its place is for industry, regions and countries. */
export interface ScreenerGroup extends CriterionTexts {
  readonly CAT: readonly ScreenerCriterion[];
}

export interface PublishedChoice {
  readonly ID: string;
  readonly TAG: string;
  readonly FORMULA: string;
  readonly SORT_OPT?: string;
}

/** A criterion as the configuration file has it. */
export interface PublishedCriterion extends CriterionTexts {
  readonly SUBCAT: readonly PublishedChoice[];
  /** Title of the column that shows the field of `SORT_OPT`. */
  readonly SORT_NM: string;
  /** The lowest one decides how the results are sorted. */
  readonly PRIORITY: number;
  readonly SORT_ORDER: string;
  readonly COLOR_CELLS?: string;
}

export interface PublishedGroup extends CriterionTexts {
  readonly CAT: readonly PublishedCriterion[];
}

/** The groups of the configuration file; throws when it holds none. */
export function readPublishedGroups(content: unknown): readonly PublishedGroup[] {
  const groups = recordsIn<PublishedGroup>(content);
  if (groups.length === 0) throw new TypeError('The screener configuration holds no criteria');
  return groups.map(group => ({ ...group, CAT: recordsIn<PublishedCriterion>(group.CAT) }));
}
