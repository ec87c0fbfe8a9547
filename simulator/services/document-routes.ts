import type { NewsArchive } from '../content/news-archive';
import type { ResearchReport } from '../content/research-reports';
import { exchangeByCode } from '../seed/exchanges';
import { choicePage, languageOfPage } from '../server/choice-page';
import type { HttpAnswer, HttpRoute } from '../server/routes';
import { httpFailure } from './http-answers';
import { writePdf } from './pdf';

/** Documents that answers name: research reports, the agreements of exchanges and the pages of articles. */
export function documentRoutes(reports: readonly ResearchReport[], archive: NewsArchive): HttpRoute[] {
  return [
    {
      method: 'GET',
      path: '/reports',
      answer: ({ path }) => {
        const report = reports.find(({ id }) => path === `/reports/${id}.pdf`);
        return report ? pdf(report.title.EN, reportLines(report)) : httpFailure(404, 'No such document');
      },
    },
    {
      method: 'GET',
      path: '/agreements',
      answer: ({ path }) => {
        const exchange = exchangeByCode.get(/^\/agreements\/(\w+)\.pdf$/.exec(path)?.[1] ?? '');
        return exchange
          ? pdf(`Market data agreement: ${exchange.longDesc.EN}`, agreement)
          : httpFailure(404, 'No such document');
      },
    },
    {
      method: 'GET',
      path: '/articles',
      answer: ({ path, query }) => articlePage(archive, path.slice('/articles/'.length), query.get('locale')),
    },
  ];
}

function articlePage({ news, announcements }: NewsArchive, articleId: string, locale: string | null): HttpAnswer {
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

function reportLines({ type, instrument, time }: ResearchReport): string[] {
  return [
    `${type.EN}, ${new Date(time).toISOString().slice(0, 10)}`,
    `${instrument.longDesc.EN} (${instrument.key.replace('~', ': ')})`,
    invented.EN,
  ];
}

function pdf(title: string, lines: readonly string[]): HttpAnswer {
  return { headers: { 'Content-Type': 'application/pdf' }, body: writePdf(title, lines) };
}
