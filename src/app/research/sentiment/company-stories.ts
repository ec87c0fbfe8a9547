/*
 * Gathers a company's headlines into a map from the start of a day to its texts, ready for the
 * sentiment chart to look up by time.
 */
import { Signal, computed } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { NewsType } from '@app/constants/news';
import { readDisplayDateText } from '@app/core/formatting/date-text';
import { FoundHeadlines } from '@app/stores/market-data/news/found-headlines';
import { startOfDay } from './sentiment-chart';

const LONGEST_HEADLINE = 100;
const MOST_A_DAY = 3;

/** The headlines on a company by the start of their day. To be called in a field initialiser. */
export function companyStories(symbol: () => SymbolPair | undefined): Signal<ReadonlyMap<number, readonly string[]>> {
  const found = new FoundHeadlines(
    () => {
      const pair = symbol();
      return pair && { type: NewsType.CompanyNews, symbol: pair };
    },
    () => ({}),
  );
  return computed(() => {
    const stories = new Map<number, readonly string[]>();
    for (const { dateTime, headline } of found.items()) {
      // The key has to equal what timeOf gives for the same day, or lookups from the chart miss.
      const day = startOfDay(readDisplayDateText(dateTime, 0));
      const others = stories.get(day) ?? [];
      // The first three of a day, in the order of items(), are kept and later ones dropped.
      if (others.length < MOST_A_DAY) stories.set(day, [...others, shorten(headline)]);
    }
    return stories;
  });
}

export function shorten(headline: string): string {
  // A headline of 100 characters stays whole; one of 120 becomes 103 with the dots.
  return headline.length > LONGEST_HEADLINE ? `${headline.slice(0, LONGEST_HEADLINE)}...` : headline;
}
