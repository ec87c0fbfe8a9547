/*
 * Checks how a place and a choice become a question for headlines: its period, its filters and its
 * token. The time is handed in, so the results don't depend on the day of the run.
 */
import { NewsType } from '@app/constants/news';
import { NewsChoice, NewsPlace, firstNewsDay, newsQuestion } from './news-question';

/**
 * Months count from 0, so this is 31 May 2025 at three in the afternoon, local time.
 */
const now = new Date(2025, 4, 31, 15).getTime();
const surroundings = { now, sources: ['SIM', 'GWIRE'], provider: 'SIM' };
const world: NewsPlace = { type: NewsType.MarketNews };
const bank: NewsPlace = { type: NewsType.CompanyNews, symbol: ['GLF', '1010'] };

describe('newsQuestion', () => {
  const ask = (place: NewsPlace, choice: NewsChoice = {}) => newsQuestion(place, choice, surroundings);

  it('begins three months back, on the last day of a shorter month', () => {
    // Three months before 31 May would be 31 February, which `Date` would roll over into March;
    // the day is cut to 28 instead.
    expect(firstNewsDay(now)).toEqual(new Date(2025, 1, 28));
    expect(firstNewsDay(new Date(2025, 0, 15).getTime())).toEqual(new Date(2024, 9, 15));
  });

  it.each([
    { place: world, choice: {}, asked: { SRC: ['SIM', 'GWIRE'] } },
    { place: world, choice: { source: 'SIM' }, asked: { SRC: 'SIM' } },
    {
      place: world,
      choice: { categories: ['COMP', 'MKT'], countries: ['KW', 'SA'] },
      asked: { SRC: ['SIM', 'GWIRE'], CATC: 'COMP,MKT', COUNTRY_LIST: 'KW,SA' },
    },
    { place: { type: NewsType.Ann, exchangeCode: 'GLF' } as const, choice: { categories: ['COMP'] }, asked: {} },
  ])('asks for $choice by $asked', ({ place, choice, asked }) => {
    const { CAT, SD, ED, ...filters } = ask(place, choice).parameters.apm ?? {};
    expect(filters).toEqual(asked);
    expect(CAT).toEqual([place.type === NewsType.Ann ? 'ANNS' : 'NEWS_SEARCH']);
    // Year first and of fixed length, these texts sort as the moments do.
    expect(String(SD) < String(ED)).toBe(true);
  });

  it('tells all that it asks for by its token, so that no two questions have the same answers', () => {
    const choices: NewsChoice[] = [
      {},
      { text: 'SIM' },
      { source: 'SIM' },
      { categories: ['SIM'] },
      { countries: ['SIM'] },
      { countries: ['SIM', 'KW'] },
      { language: 'AR' },
      { from: new Date(2025, 4, 1) },
    ];
    const tokens = [world, bank].flatMap(place => choices.map(choice => ask(place, choice).token));
    expect(new Set(tokens).size).toBe(tokens.length);
    // Each place has eight tokens in a row, so the second index is the bank without a choice: an
    // empty choice leaves the plain key of the place.
    expect([tokens[0], tokens[choices.length]]).toEqual(['All', 'GLF~1010']);
  });
});
