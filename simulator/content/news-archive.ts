/*
 * Fills an archive with news and company announcements made from templates, and can go on adding
 * news as the clock runs. For each moment that times returns, a company is chosen, a template is
 * picked and fill puts the company's name into it. Random numbers come from a fixed seed, forked
 * under a separate name for each use. The news array is shared and changes in place, so its
 * holders see new articles at its front.
 */
import type { Clock } from '../clock/clock';
import { SeededRandom } from '../clock/random';
import type { Text } from '../market/exchange';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { announcementTemplates, newsTemplates } from './news-templates';
import { prominentKeys, sharesOf } from './shares';

const SEED = 815;
const NEWS_COUNT = 200;
const ANNOUNCEMENT_COUNT = 60;
const ARCHIVE_MS = 90 * 86_400_000;
const MINUTE_MS = 60_000;
const sources = ['SIM', 'GWIRE'];
const newsExchanges = ['GLF', 'SND', 'NSDQ', 'NYSE'];

export interface Article {
  readonly id: string;
  readonly time: number;
  readonly instrument: Instrument;
  readonly title: Text;
  readonly summary: Text;
  readonly body: Text;
}

export interface NewsArticle extends Article {
  readonly category: string;
  readonly source: string;
  readonly hasPicture: boolean;
}

export interface NewsArchive {
  /** Newest first. */
  readonly news: NewsArticle[];
  readonly announcements: readonly Article[];
}

/** News and announcements of the three months before `now`. */
export function createNewsArchive(market: Market, now: number): NewsArchive {
  const random = new SeededRandom(SEED);
  return {
    news: createNews(market, random.fork('news'), now),
    announcements: createAnnouncements(market, random.fork('announcements'), now),
  };
}

function createNews(market: Market, random: SeededRandom, now: number): NewsArticle[] {
  const companies = sharesOf(market, newsExchanges);
  return times(NEWS_COUNT, now).map((time, index) => {
    const instrument = chooseCompany(market, companies, random, index);
    // Ids count down with age: the newest article is n200 and the oldest n1, which leaves n201 for
    // the first one that keepWriting adds.
    const article = writeArticle({ id: `n${NEWS_COUNT - index}`, time, instrument }, random, index % 3 === 0);
    return index === 0 ? { ...article, body: withHostileMarkup(article.body) } : article;
  });
}

/** One more article every minute. */
export function keepWriting({ news }: NewsArchive, market: Market, clock: Clock): void {
  const random = new SeededRandom(SEED).fork('minutes');
  const companies = sharesOf(market, newsExchanges);
  clock.every(MINUTE_MS, () => {
    const instrument = random.pick(companies);
    // The id is taken from the length before the insertion, so ids stay unique only while nothing
    // is removed from the array. Putting the article in front keeps the newest first.
    news.unshift(writeArticle({ id: `n${news.length + 1}`, time: clock.now(), instrument }, random, false));
  });
}

function writeArticle(
  about: Pick<NewsArticle, 'id' | 'time' | 'instrument'>,
  random: SeededRandom,
  hasPicture: boolean,
): NewsArticle {
  const template = random.pick(newsTemplates);
  const texts = fill(template, about.instrument);
  return { ...about, ...texts, category: template.category, source: random.pick(sources), hasPicture };
}

function createAnnouncements(market: Market, random: SeededRandom, now: number): Article[] {
  const companies = sharesOf(market, ['GLF', 'SND']);
  return times(ANNOUNCEMENT_COUNT, now).map((time, index) => {
    // Doubling the index makes every fourth announcement start from a prominent company, against
    // every eighth news article.
    const instrument = chooseCompany(market, companies, random, index * 2);
    const id = `a${ANNOUNCEMENT_COUNT - index}`;
    return { id, time, instrument, ...fill(random.pick(announcementTemplates), instrument) };
  });
}

/** Moments from now backwards, ever further apart, on whole minutes. */
function times(count: number, now: number): number[] {
  return Array.from({ length: count }, (_, index) => {
    // Squaring crowds the moments near now: of 200, the first lies about three minutes back, the
    // hundredth 22.5 days and the last the full 90 days.
    const age = ARCHIVE_MS * ((index + 1) / count) ** 2;
    return Math.floor((now - age) / MINUTE_MS) * MINUTE_MS;
  });
}

function chooseCompany(
  market: Market,
  companies: readonly Instrument[],
  random: SeededRandom,
  index: number,
): Instrument {
  const known =
    index % 8 === 0 ? market.instruments.get(prominentKeys[(index / 8) % prominentKeys.length] ?? '') : undefined;
  // Drawn even when a prominent company takes its place, so every call makes exactly one pick.
  const drawn = random.pick(companies);
  // A prominent company counts only if it is among the given ones, so announcements stay with
  // their two exchanges.
  return known && companies.includes(known) ? known : drawn;
}

function fill({ title, summary }: { readonly title: Text; readonly summary: Text }, { shortDesc }: Instrument) {
  const named = (text: Text): Text => ({
    EN: text.EN.replace('|NAME|', shortDesc.EN),
    AR: text.AR.replace('|NAME|', shortDesc.AR),
  });
  // Only the body is HTML and gets escaped; title and summary stay plain text.
  const body = { EN: `<p>${escape(named(summary).EN)}</p>`, AR: `<p>${escape(named(summary).AR)}</p>` };
  return { title: named(title), summary: named(summary), body };
}

function escape(text: string): string {
  // Ampersands go first, or those of the entities written for the angle brackets would be escaped
  // again.
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
}

/** Providers are not always careful: clients have to clean what they show. */
function withHostileMarkup(body: Text): Text {
  // Joined on after fill has escaped the text, so these tags reach the client as real markup.
  const hostile =
    '<script>document.title = "taken over"</script><img src="x" onerror="document.title = \'taken over\'">';
  return { EN: body.EN + hostile, AR: body.AR + hostile };
}
