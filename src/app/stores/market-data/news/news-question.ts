import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { NewsType } from '@app/constants/news';
import { startOfDay } from '@app/core/formatting/date-difference';
import { writeDate } from '@app/core/formatting/date-pattern';
import { generateKey } from '@app/core/formatting/keys';
import { PriceParameters } from '@app/core/price/price-parameters';
import { HeadlineQuestion } from './headlines';

const MONTHS_SHOWN = 3;
const ALL_MARKETS = 'All';

/** Whose news, or whose announcements. */
export type NewsPlace =
  | { readonly type: NewsType.MarketNews }
  | { readonly type: NewsType.CompanyNews; readonly symbol: SymbolPair }
  | { readonly type: NewsType.MarketOverviewNews; readonly exchangeCode: string }
  | { readonly type: NewsType.Ann; readonly exchangeCode: string; readonly symbol?: SymbolPair };

/** What the customer wants of them. What is missing, or empty, doesn't matter to him. */
export interface NewsChoice {
  /** What the news tell of, in his own words. */
  readonly text?: string;
  /** Id of the one source. */
  readonly source?: string;
  readonly categories?: readonly string[];
  readonly countries?: readonly string[];
  /** Another language than his own. */
  readonly language?: string;
  /** The first and the last day. */
  readonly from?: Date;
  readonly to?: Date;
}

/** What every question needs beside the choice. */
export interface NewsSurroundings {
  readonly now: number;
  readonly sources: readonly string[];
  /** Whose news belong to the exchange; empty when nobody is named. */
  readonly provider: string;
}

/** The first day of the news that are shown unless the customer wants others. */
export function firstNewsDay(now: number): Date {
  const day = startOfDay(new Date(now));
  const month = day.getMonth() - MONTHS_SHOWN;
  const lastOfMonth = new Date(day.getFullYear(), month + 1, 0).getDate();
  return new Date(day.getFullYear(), month, Math.min(day.getDate(), lastOfMonth));
}

/** The token tells all that is asked for: so no late answer comes under the name of another list. */
export function newsQuestion(place: NewsPlace, choice: NewsChoice, surroundings: NewsSurroundings): HeadlineQuestion {
  const { text = '', source = '', categories = [], countries = [], language = '' } = choice;
  const isAnnouncements = place.type === NewsType.Ann;
  const { from = firstNewsDay(surroundings.now), to = new Date(surroundings.now) } = choice;
  const period = {
    SD: momentText(startOfDay(from).getTime()),
    ED: momentText(new Date(to).setHours(23, 59, 59, 0)),
  };
  const ownPeriod = choice.from || choice.to ? [period.SD, period.ED] : [];
  const wanted = [text, source, categories.join(','), countries.join(','), language, ownPeriod.join('-')];
  const filters = {
    SRC: source || surroundings.sources,
    ...(categories.length && { CATC: categories.join(',') }),
    ...(countries.length && { COUNTRY_LIST: countries.join(',') }),
  };
  const apm = isAnnouncements ? { CAT: ['ANNS'], ...period } : { CAT: ['NEWS_SEARCH'], ...period, ...filters };
  const { provider } = surroundings;
  return {
    kind: isAnnouncements ? NewsType.Ann : NewsType.News,
    token: wanted.some(Boolean) ? generateKey(placeKey(place), wanted) : placeKey(place),
    parameters: {
      ...placeParameters(place),
      ...(text && { prm: text }),
      ...(provider && !isAnnouncements && { provds: [provider] }),
      apm,
    },
    language,
  };
}

function placeKey(place: NewsPlace): string {
  if ('symbol' in place && place.symbol) return symbolKey(...place.symbol);
  return 'exchangeCode' in place ? place.exchangeCode : ALL_MARKETS;
}

function placeParameters(place: NewsPlace): PriceParameters {
  if ('symbol' in place && place.symbol) return { exgSym: place.symbol };
  return 'exchangeCode' in place ? { exgs: [place.exchangeCode] } : {};
}

/** In UTC, as the back end counts. */
function momentText(timeMs: number): string {
  return writeDate(timeMs, 'YYYYMMDDHHmmss');
}
