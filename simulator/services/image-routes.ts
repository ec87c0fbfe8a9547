/*
 * Answers image requests with SVG drawn on the spot. A request is resolved to an instrument or an
 * article, whose short name or id then goes to the drawing functions, and a shared helper adds the
 * headers. The two routes under /meta first check the price session named in the query, while
 * /image works without one.
 */
import type { NewsArchive } from '../content/news-archive';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import type { PriceSessions } from '../price-server/price-sessions';
import type { HttpAnswer, HttpRoute } from '../server/routes';
import { drawLogo } from './drawn-logo';
import { drawPicture } from './drawn-picture';
import { httpFailure } from './http-answers';

const SESSION = '22';

/** Logos by symbol for everybody, and company and news pictures for logged-in clients. */
export function imageRoutes(market: Market, archive: NewsArchive, priceSessions: PriceSessions): HttpRoute[] {
  // Several instruments can share a company, and the first in market order gives the logo its
  // name. Instruments without a company id share the key undefined, which a request without CID
  // can't hit, because query.get gives null.
  const byCompany = new Map<unknown, Instrument>();
  for (const instrument of market.instruments.values()) {
    const companyId = instrument.extra['symbolCompanyId'];
    if (!byCompany.has(companyId)) byCompany.set(companyId, instrument);
  }
  // Wraps a lookup so that it runs only for a known price session; otherwise the answer is 401 and
  // nothing is searched.
  const forSessions =
    (find: (query: URLSearchParams) => HttpAnswer): HttpRoute['answer'] =>
    ({ query }) =>
      priceSessions.isKnown(query.get(SESSION) ?? '') ? find(query) : httpFailure(401, 'Not logged in');
  return [
    {
      method: 'GET',
      path: '/image',
      answer: ({ path, query }) =>
        path.endsWith('/companylogo')
          ? logo(market.instruments.get(`${query.get('EXG') ?? ''}~${query.get('SYM') ?? ''}`), query)
          : httpFailure(404, 'No such picture'),
    },
    {
      method: 'GET',
      path: '/meta/companylogo',
      answer: forSessions(query => logo(byCompany.get(query.get('CID')), query)),
    },
    {
      method: 'GET',
      path: '/meta/plugin/NewsDBLoader',
      answer: forSessions(query => newsPicture(archive, query)),
    },
  ];
}

function logo(instrument: Instrument | undefined, query: URLSearchParams): HttpAnswer {
  if (!instrument) return httpFailure(404, 'No such picture');
  return drawing(drawLogo(instrument.shortDesc.EN, query.get('TYPE') ?? ''));
}

function newsPicture({ news }: NewsArchive, query: URLSearchParams): HttpAnswer {
  const article = news.find(({ id }) => id === query.get('FILEID'));
  if (!article?.hasPicture) return httpFailure(404, 'This article has no picture');
  // SIZE wins over TYPE, and a size that drawPicture doesn't know gives a width of 320.
  return drawing(drawPicture(article.id, query.get('SIZE') ?? query.get('TYPE') ?? ''));
}

function drawing(body: string): HttpAnswer {
  // A day of caching suits these pictures, since the same name or id and size give the same
  // drawing.
  return { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'public, max-age=86400' }, body };
}
