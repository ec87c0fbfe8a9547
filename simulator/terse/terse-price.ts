import { parseRecord } from '@protocol/json';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { depthMessageTypes } from '@protocol/price/depth-frame';
import { fieldIdByName } from '@protocol/price/fields';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { HttpAnswer } from '../server/routes';
import { otherForm } from './ways-to-write';

type Answer = Readonly<Record<string, unknown>>;

/** Heads that no client can count on: its token says what an answer is about. */
const LEFT_OUT = ['TYP', 'SYM', 'EXG', 'PAGE', 'NOR', 'PGI'];
/** Lists whose answer says how long they are, and those that also say which page this is. */
const COUNTED = ['NEWS_SEARCH', 'ANNS', 'NEWS', 'RESEARCH', 'SUMMARY'];
const PAGED = ['SCREENER', 'WATCHLIST', 'CONTENT'];
const HEAD_NUMBERS = ['MT', 'STS', 'STC', 'NOR', 'PGI'];
/** Their contents are the customer's own, or that of his session. */
const PRIVATE: ReadonlySet<unknown> = new Set([PriceMessageTypes.Login, PriceMessageTypes.SavePreferences]);

const idsOf = (names: Iterable<string>) => new Set([...names].map(name => fieldIdByName.get(name)));
const TIME_IDS = idsOf(['lastTradedTime', 'marketTime']);
const DATE_IDS = idsOf(['marketDate', 'lastTradedDate']);
const WHOSE_IDS = idsOf(['exchangeCode', 'symbolCode']);
const COUNT_ID = fieldIdByName.get('trades');
const TRADE_NUMBER_ID = fieldIdByName.get('tradeSequence');
const DEPTH_PRICE_ID = fieldIdByName.get('depthValueRaw');

/** Prices and contents, as tersely as a price back end may tell of them. */
export function tersePrice(frame: string): readonly string[] {
  const message = parseRecord(frame);
  if (!message) return [frame];
  const { MT, HED, DAT } = message;
  if (typeof HED === 'string' && typeof DAT === 'string') return terseFields(Number(MT), HED, DAT);
  // A feed has nothing to say of what it doesn't know.
  if (message['STC'] === PriceAnswerStatus.NoData && !('TKN' in message)) return [];
  return [JSON.stringify(terseAnswer(message))];
}

/** The same for what comes over HTTP. */
export function tersePriceAnswer(path: string, answer: HttpAnswer): HttpAnswer {
  const isAnswer = path.startsWith('/search/') && !path.endsWith('/preferences') && (answer.status ?? 200) === 200;
  return isAnswer ? { ...answer, body: terseAnswer(answer.body as Answer) } : answer;
}

function terseAnswer(message: Answer): Answer {
  const { PAGE } = message as { readonly PAGE?: { readonly number: number; readonly totalElements: number } };
  const counts = PAGE
    ? { NOR: PAGE.totalElements, PGI: PAGE.number - 1 }
    : { NOR: message['NOR'], PGI: message['PGI'] };
  const hasOneOf = (sections: readonly string[]) => sections.some(name => name in message);
  const head = {
    ...Object.fromEntries(Object.entries(message).filter(isPromised)),
    ...(hasOneOf([...COUNTED, ...PAGED]) && { NOR: counts.NOR }),
    ...(hasOneOf(PAGED) && { PGI: counts.PGI }),
    ...(hasEmptyList(message) && { STC: PriceAnswerStatus.Good }),
  };
  if (!PRIVATE.has(message['MT'])) return JSON.parse(JSON.stringify(head, terseValue)) as Answer;
  const write = (name: string, value: unknown) => (HEAD_NUMBERS.includes(name) ? otherForm(name, value) : value);
  return Object.fromEntries(Object.entries(head).map(([name, value]) => [name, write(name, value)]));
}

/** A list of exchanges is named like the exchange that an answer is about. */
function isPromised([name, value]: readonly [string, unknown]): boolean {
  return !LEFT_OUT.includes(name) || Array.isArray(value);
}

function hasEmptyList(message: Answer): boolean {
  const isEmpty = (value: unknown) => Array.isArray(value) && value.length === 0;
  return message['STC'] === PriceAnswerStatus.NoData && Object.values(message).some(isEmpty);
}

/** Trades have no number of their own. Tokens come back as they were sent. */
function terseValue(name: string, value: unknown): unknown {
  if (name === 'tradeSequence') return undefined;
  return name === 'TKN' ? value : otherForm(name, value);
}

interface Column {
  readonly id: string;
  readonly value: string;
}

function terseFields(type: number, hed: string, dat: string): readonly string[] {
  const values = dat.split('|');
  const columns = hed.split('|').map((id, at) => ({ id, value: values[at] ?? '' }));
  if (depthMessageTypes.has(type)) return [writeColumns(type, columns.map(withoutClosingPrice))];
  const told = columns.filter(({ id }) => id !== TRADE_NUMBER_ID).map(withShortTime);
  const isOfDay = ({ id }: Column) => DATE_IDS.has(id);
  if (!told.some(isOfDay) || !told.some(({ id }) => id === COUNT_ID)) return [writeColumns(type, told)];
  const day = told.filter(column => WHOSE_IDS.has(column.id) || isOfDay(column));
  return [day, told.filter(column => !isOfDay(column))].map(each => writeColumns(type, each));
}

/** The row that ends a side has a quantity of 0, and that is enough. */
function withoutClosingPrice({ id, value }: Column, at: number, columns: readonly Column[]): Column {
  return { id, value: id === DEPTH_PRICE_ID && columns[at + 1]?.value === '0' ? '' : value };
}

function withShortTime({ id, value }: Column): Column {
  return { id, value: TIME_IDS.has(id) ? String(Number(value)) : value };
}

function writeColumns(type: number, columns: readonly Column[]): string {
  const joined = (read: (column: Column) => string) => columns.map(read).join('|');
  return JSON.stringify({ MT: String(type), HED: joined(({ id }) => id), DAT: joined(({ value }) => value) });
}
