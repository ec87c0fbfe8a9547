/*
 * Answers requests for news and company announcements from an archive: lists, single articles, the
 * countries to filter by, and everything about one symbol. List requests pass through shared
 * filters for period, symbol and exchange, are turned into records in the customer's language and
 * then cut to a page. The detail handlers look an article up by id and add a link to its full
 * page. The server address comes as a function and is read on each request, not when the handler
 * is made.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { PriceRequest } from '@protocol/price/request';
import { wireTime } from '../../accounts/times';
import type { Language } from '../../reference-data/text';
import type { Article, NewsArchive, NewsArticle } from '../../content/news-archive';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound, pageOf, textsOf } from '../meta/meta-handler';
import { readPeriod } from '../wire-time';

const USUAL_ROWS = 20;
const GLOBAL = 'GO';

/** News or announcements, by what `CAT` names. Both lists are answered as a backlog. */
export function newsList(archive: NewsArchive, serverAddress: () => string): MetaHandler {
  return (request, { language }) => {
    // One ANNS among the categories is enough to switch the whole answer to announcements.
    const isAnnouncements = textsOf(request.APM?.['CAT']).includes('ANNS');
    const page = isAnnouncements
      ? pageOf('ANNS', findAnnouncements(archive, request).map(toAnnouncement(language)), request, USUAL_ROWS)
      : pageOf('NEWS_SEARCH', findNews(archive, request).map(toNews(language, serverAddress())), request, USUAL_ROWS);
    // The MT marks the answer as a backlog, which `commonData` looks for in order to pass it on
    // without a TYP.
    return { MT: PriceMessageTypes.NewsBackLog, ...page };
  };
}

export function newsDetail(archive: NewsArchive, serverAddress: () => string): MetaHandler {
  return (request, { language }) => {
    // Here PRM is the id of an article, whereas in the news list it is the text searched for.
    const article = archive.news.find(({ id }) => id === request.PRM);
    if (!article) return nothingFound;
    const detail = {
      id: article.id,
      header: article.title[language],
      summary: article.summary[language],
      body: bodyOf(article, language, serverAddress()),
      source: article.source,
      image: pictureOf(article, serverAddress()),
      caption: '',
      url: addressOf(article, language, serverAddress()),
      containsUrl: true,
    };
    return { STC: PriceAnswerStatus.Good, NEWS_DETAILS: [detail] };
  };
}

export function announcementDetail(archive: NewsArchive, serverAddress: () => string): MetaHandler {
  return (request, { language }) => {
    const found = archive.announcements.find(({ id }) => id === request.PRM);
    return found ? { ANNS: [{ id: found.id, body: bodyOf(found, language, serverAddress()) }] } : nothingFound;
  };
}

/** Countries that the news filter offers. */
export function newsCountries(archive: NewsArchive): MetaHandler {
  // Collected once, when the handler is made, so articles added to the archive later would not
  // extend the choice. The set keeps each country once, in order of first appearance.
  const countries = new Set(archive.news.map(({ instrument }) => instrument.country));
  return () => ({
    STC: PriceAnswerStatus.Good,
    NEWS_COUNTRY_LIST: [...countries, GLOBAL].map(country => ({ countryList: country })),
  });
}

/** News and announcements of one symbol together, newest first. */
export function contentOf(archive: NewsArchive, key: string, language: Language): readonly unknown[] {
  // The article is kept beside its record because the filter and the sort below need its
  // instrument and its numeric time, and the record has the time in wire form only.
  const news = archive.news.map(article => ({ article, record: { ...toNews(language, '')(article), type: 'NEWS' } }));
  const announcements = archive.announcements.map(article => ({
    article,
    record: { ...toAnnouncement(language)(article), type: 'ANNS' },
  }));
  // The joined list is a new array, so sorting leaves the archive as it is. `lastUpdated` is set
  // on both kinds at the end, since news records otherwise carry their time only as `dateTime`.
  return [...news, ...announcements]
    .filter(({ article }) => article.instrument.key === key)
    .sort((one, other) => other.article.time - one.article.time)
    .map(({ article, record }) => ({ ...record, lastUpdated: wireTime(article.time) }));
}

/** `PRM` is what the customer looks for, in any language. */
function findNews({ news }: NewsArchive, request: PriceRequest): readonly NewsArticle[] {
  // Lowered here once and compared with lowered titles below, so case does not matter. Either
  // title may match, so an English word finds an article that is then listed with its Arabic
  // title.
  const text = request.PRM?.toLowerCase() ?? '';
  const { isInPeriod, isOfSymbol, isOfExchange } = commonFilters(request);
  const sources = textsOf(request.APM?.['SRC']);
  // An entry of CATC or COUNTRY_LIST may itself be a list, hence the splitting and flattening;
  // sources are compared as they come.
  const categories = textsOf(request.APM?.['CATC']).flatMap(splitList);
  const countries = textsOf(request.APM?.['COUNTRY_LIST']).flatMap(splitList);
  // An article must pass every condition. GO among the countries lifts the country condition
  // entirely, even when other countries are named beside it.
  return news.filter(
    article =>
      isInPeriod(article.time) &&
      isOfSymbol(article) &&
      isOfExchange(article) &&
      [article.title.EN, article.title.AR].some(title => title.toLowerCase().includes(text)) &&
      isChosen(sources, article.source) &&
      isChosen(categories, article.category) &&
      (isChosen(countries, article.instrument.country) || countries.includes(GLOBAL)),
  );
}

function findAnnouncements({ announcements }: NewsArchive, request: PriceRequest): readonly Article[] {
  const { isInPeriod, isOfSymbol, isOfExchange } = commonFilters(request);
  return announcements.filter(each => isInPeriod(each.time) && isOfSymbol(each) && isOfExchange(each));
}

function commonFilters(request: PriceRequest) {
  // Symbols and exchanges are split once for each request, and the returned tests then reuse them
  // for every article.
  const keys = splitList(request.SYM);
  const exchangeCodes = splitList(request.EXG);
  return {
    isInPeriod: readPeriod(request.APM),
    isOfSymbol: ({ instrument }: Article) => isChosen(keys, instrument.key),
    isOfExchange: ({ instrument }: Article) => isChosen(exchangeCodes, instrument.exchangeCode),
  };
}

/** An empty choice means all. */
function isChosen(chosen: readonly string[], value: string): boolean {
  return chosen.length === 0 || chosen.includes(value);
}

/** The page of the publisher, which this server plays too. */
function addressOf({ id }: Article, language: Language, serverAddress: string): string {
  // Article 17 in English gets an address ending in "/articles/17?locale=en".
  return `${serverAddress}/articles/${id}?locale=${language.toLowerCase()}`;
}

function bodyOf(article: Article, language: Language, serverAddress: string): string {
  // Only the opening tag; each of the two texts closes it behind its own word for the report.
  const link = `<a href="${addressOf(article, language, serverAddress)}">`;
  const more = { EN: `More in the ${link}report</a>.`, AR: `المزيد في ${link}التقرير</a>.` };
  return `${article.body[language]}<p>${more[language]}</p>`;
}

/** An address on the price server, which shows its pictures to sessions only. */
function pictureOf({ id, hasPicture }: NewsArticle, serverAddress: string): string {
  // Needs both a picture and a server address to build on; the file id is the id of the article.
  return hasPicture && serverAddress ? `${serverAddress}/meta/plugin/NewsDBLoader?FILEID=${id}` : '';
}

/**
 * Takes language and address first and returns the function for `map`, so both are fixed for the
 * whole list.
 */
const toNews = (language: Language, serverAddress: string) => (article: NewsArticle) => ({
  id: article.id,
  title: article.title[language],
  dateTime: wireTime(article.time),
  provider: 'SIM',
  source: article.source,
  language,
  image: pictureOf(article, serverAddress),
});

/**
 * Announcements carry their time as `lastUpdated` and name their exchange, where news has
 * `dateTime`, a source and an image.
 */
const toAnnouncement = (language: Language) => (article: Article) => ({
  id: article.id,
  title: article.title[language],
  lastUpdated: wireTime(article.time),
  exchangeCode: article.instrument.exchangeCode,
  language,
});
