/*
 * Offers the signals of a SignalList over HTTP: the exchanges that have shares, the signals of one
 * symbol, and a paged search. A search collects the lists of the requested exchanges and
 * intervals, filters them by pattern, state and direction, then sorts them and cuts out one page.
 * The handlers use no customer data.
 */
import { isRecord, listOf } from '@protocol/json';
import type { SignalsAnswer, SignalsRecord } from '@protocol/services/signals';
import { sharesOf } from '../../content/shares';
import type { Environment } from '../../server/environment';
import type { HttpRoute } from '../../server/routes';
import { httpFailure, readBody } from '../http-answers';
import { SignalList } from './signal-list';

const USUAL_ROWS = 50;
const MAX_ROWS = 500;

type Fields = Readonly<Record<string, unknown>>;

/** The outside service that reads charts. It knows no customers: whoever asks gets the same. */
export function signalRoutes({ clock, market }: Environment): HttpRoute[] {
  // Created once for all routes, so that searches and symbol requests share the kept lists.
  const signals = new SignalList(clock, market);
  return [
    {
      method: 'GET',
      path: '/signals/exchanges',
      answer: () => ({ body: { exchanges: market.exchangeCodes.filter(code => sharesOf(market, [code]).length > 0) } }),
    },
    {
      method: 'GET',
      path: '/signals/symbol',
      answer: async ({ query }) => {
        // An unknown or missing symbol yields an empty list of records, not an error.
        const instrument = market.instruments.get(`${query.get('EXG') ?? ''}~${query.get('SYM') ?? ''}`);
        return { body: { records: instrument ? await signals.ofSymbol(instrument) : [] } };
      },
    },
    {
      method: 'POST',
      path: '/signals/search',
      answer: async request => {
        // The empty object lets a missing body reach the 400 below instead of failing in the
        // destructuring.
        const { query, properties } = readBody(request) ?? {};
        return isRecord(query) && isRecord(properties)
          ? { body: pageOf(await search(signals, query), properties) }
          : httpFailure(400, 'A search needs a query and its properties');
      },
    },
  ];
}

/** An empty list asks for nothing. */
async function search(signals: SignalList, query: Fields): Promise<readonly SignalsRecord[]> {
  const list = (name: string): readonly unknown[] => listOf(query[name]);
  // The query has one field per pattern kind, holding the accepted states: with klp set to [1],
  // only completed key levels pass.
  const isWanted = ({ pattern, completed, direction }: SignalsRecord): boolean =>
    list(pattern).includes(completed) && list('direction').includes(direction);
  const lists = list('exchanges').flatMap(exchange =>
    list('intervals').map(interval => signals.ofExchange(String(exchange), Number(interval))),
  );
  return (await Promise.all(lists)).flat().filter(isWanted);
}

function pageOf(found: readonly SignalsRecord[], properties: Fields): SignalsAnswer {
  const { sortColumn } = properties;
  const column = (typeof sortColumn === 'string' ? sortColumn : 'identified') as keyof SignalsRecord;
  const order = Number(properties['sortOrder']) < 0 ? -1 : 1;
  const limit = Math.min(Math.max(1, Number(properties['limit']) || USUAL_ROWS), MAX_ROWS);
  // Pages count from 1, so page 3 with a limit of 50 starts at index 100.
  const start = (Math.max(1, Number(properties['page']) || 1) - 1) * limit;
  // Equal values are ordered by id, always ascending, so that records do not change places between
  // two pages.
  const sorted = found.toSorted(
    (one, other) => order * compare(one[column], other[column]) || compare(one._id, other._id),
  );
  // Of 120 records at 50 a page, page 2 ends at 100 and reports more, while page 3 does not.
  return { records: sorted.slice(start, start + limit), properties: { more: start + limit < found.length ? 1 : 0 } };
}

/**
 * Anything but two numbers is compared as text. A column that no record has reads as "undefined"
 * on both sides, which leaves the order to the id.
 */
function compare(one: unknown, other: unknown): number {
  if (typeof one === 'number' && typeof other === 'number') return one - other;
  return String(one).localeCompare(String(other));
}
