/*
 * Answers requests for documents, which are made when asked for instead of being read from disk.
 * Each handler takes an id, code or name from the request path, looks it up in the reports,
 * exchanges, market or news archive, and turns the result into a PDF or, for articles, a web page.
 * A failed lookup ends in a 404. The fixed texts further down supply the wording that doesn't
 * depend on the lookup.
 */
import type { NewsArchive } from '../content/news-archive';
import type { ResearchReport } from '../content/research-reports';
import { productDocuments } from '../content/store/product-documents';
import { isStoreProduct } from '../content/store/product-terms';
import type { Market } from '../market/market';
import { exchangeByCode } from '../market/exchanges';
import { choicePage, languageOfPage } from '../server/choice-page';
import type { HttpAnswer, HttpRoute } from '../server/routes';
import { httpFailure } from './http-answers';
import { writePdf } from './pdf';

/** What customers agree to when they declare a transfer. */
export const TRANSFER_TERMS = '/terms/transfers.pdf';

/** Documents that answers name: research reports, agreements, terms and the pages of articles. */
export function documentRoutes(reports: readonly ResearchReport[], archive: NewsArchive, market: Market): HttpRoute[] {
  return [
    {
      method: 'GET',
      path: '/reports',
      // Each report's full path is built and compared, so an id of 17 answers to /reports/17.pdf
      // and to nothing else.
      answer: ({ path }) => {
        const report = reports.find(({ id }) => path === `/reports/${id}.pdf`);
        return report ? pdf(report.title.EN, reportLines(report)) : httpFailure(404, 'No such document');
      },
    },
    {
      method: 'GET',
      path: '/agreements',
      answer: ({ path }) => {
        // A path of another form gives an empty code, which goes through the same lookup as an
        // unknown exchange.
        const exchange = exchangeByCode.get(/^\/agreements\/(\w+)\.pdf$/.exec(path)?.[1] ?? '');
        return exchange
          ? pdf(`Market data agreement: ${exchange.longDesc.EN}`, agreement)
          : httpFailure(404, 'No such document');
      },
    },
    {
      method: 'GET',
      path: '/products',
      answer: ({ path }) => productDocument(market, path),
    },
    {
      method: 'GET',
      path: TRANSFER_TERMS,
      answer: () => pdf('Terms for transfers between accounts', transferTerms),
    },
    {
      method: 'GET',
      path: '/articles',
      // What follows the prefix is the id: /articles/n5 asks for n5.
      answer: ({ path, query }) => articlePage(archive, path.slice('/articles/'.length), query.get('locale')),
    },
  ];
}

function productDocument(market: Market, path: string): HttpAnswer {
  // For /products/ABC/XYZ/costs.pdf this looks up the instrument ABC~XYZ and the document named
  // costs. Without a match the empty array leaves the codes empty and the name undefined.
  const [, exchangeCode = '', symbolCode = '', name] = /^\/products\/(\w+)\/(\w+)\/([\w-]+)\.pdf$/.exec(path) ?? [];
  const instrument = market.instruments.get(`${exchangeCode}~${symbolCode}`);
  const document = productDocuments.find(each => each.name === name);
  return instrument && document && isStoreProduct(instrument)
    ? pdf(`${instrument.longDesc.EN}: ${document.title.EN}`, document.lines(instrument, market))
    : httpFailure(404, 'No such document');
}

function articlePage({ news, announcements }: NewsArchive, articleId: string, locale: string | null): HttpAnswer {
  // News comes first, so it wins if an announcement has the same id.
  const article = [...news, ...announcements].find(({ id }) => id === articleId);
  if (!article) return choicePage({ status: 404, title: 'No such article', text: 'It may have been withdrawn.' });
  const language = languageOfPage(locale);
  const code = language === 'ar' ? 'AR' : 'EN';
  return choicePage({ language, title: article.title[code], text: `${article.summary[code]} ${invented[code]}` });
}

const invented = {
  EN: 'The company is invented, and so is everything said about it.',
  AR: 'الشركة من نسج الخيال، وكذلك كل ما يقال عنها.',
};

const agreement = [
  'The customer receives the prices of this exchange for his own use only.',
  'Prices must not be passed on, published or sold.',
  'The exchange may change or stop its data at any time.',
];

const transferTerms = [
  'Money is moved between accounts of the same customer only.',
  'Into another currency it goes at the rate of the moment at which the transfer is carried out.',
  'A transfer that has been carried out cannot be taken back.',
];

/**
 * The date is the UTC day of the report, and a key such as ABC~XYZ is shown as "ABC: XYZ". Only
 * English texts are used because writePdf replaces letters outside Latin-1 with question marks.
 */
function reportLines({ type, instrument, time }: ResearchReport): string[] {
  return [
    `${type.EN}, ${new Date(time).toISOString().slice(0, 10)}`,
    `${instrument.longDesc.EN} (${instrument.key.replace('~', ': ')})`,
    invented.EN,
  ];
}

/**
 * writePdf neither wraps lines nor starts a second page, so callers must keep lines short. The
 * first line sits at height 726 and each next one 20 lower, which leaves room for 34 above the
 * bottom margin.
 */
function pdf(title: string, lines: readonly string[]): HttpAnswer {
  return { headers: { 'Content-Type': 'application/pdf' }, body: writePdf(title, lines) };
}
