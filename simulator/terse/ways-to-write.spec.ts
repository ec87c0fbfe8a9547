/*
 * Reads answers of the simulated brokerage twice with the client's own readers, as they came and
 * with their values written differently, and expects the same result. Price, content and search
 * answers are collected once before the tests and kept as JSON texts. Trade frames are recorded
 * from a socket while one login and a list of inquiries run. A recursive walk rebuilds each answer
 * and hands every leaf to a `Write` function, so a test differs from the next mainly in the
 * function that it passes.
 */
import { readFileSync } from 'node:fs';
import { readHead } from '@protocol/price/answer';
import { corporateActionFields } from '@protocol/price/corporate-action-fields';
import { readWritten } from '@protocol/price/written-values';
import { keepSoundValues } from '@protocol/sound-values';
import { readTradeAnswer } from '@protocol/trade/envelope';
import { TradeResponseTags, tradeFieldByName } from '@protocol/trade/tags';
import { createBrokerage } from '../brokerage';
import { Message, TEST_START, TestWorld } from '../price-server/testing/test-world';
import { TestLine } from '../testing/test-line';
import { otherForm } from './ways-to-write';

/**
 * Gives the new form of one leaf. The name is the key under which the leaf stands, so that a
 * writer can spare single fields.
 */
type Write = (name: string, value: unknown) => unknown;

const ACME = 'NSDQ~ACME';
const SCREENER = `_symbol _exchange _companyDesc _price _change _pctChange _wk52High _wk52Low _marketCapUSD _gics _sector
  _currency _volume _country _decimals _pe _pb _divYield _perf1M _perf1Y _avgVolume30D`;
const STORE = `_exchange _symbol _sharpe _return1Y _stdDev1Y _manager _currency _minInvest _aum _issuerCountry _issuertype
  _bondType _couponType _issueSize _couponRate _ytm _tcl1 _tcl2 _tcl3 _symbolDesc _strategyStyle _goal _riskClass _maturity
  _description _buySettle _sellSettle _nextCallDate _price _perChg3M _fractional _devYield`;
const PRODUCT = `REAL_TIME FACT_SHEET TICKERS BENCHMARK PROSPECT RISK_OVERVIEW ASSET_BY_INDUSTRY ASSET_BY_COUNTRY
  ASSET_BY_REGION ASSET_BY_CLASS PERFORMANCE EXPECTED_GROWTH ANNUALIZED_RETURN ACC_CASH_DEVIDEND TOP_HOLDINGS`;
const ANALYSTS = `ANALYST_VIEW NEWS_SENTIMENT LSR PT FR_VAL FR_PROF FR_FINSTRENGTH FR_LIQ FR_EFFI FR_GROW TECH PEERS
  NEWS_SENTIMENT_HISTORY`;
/**
 * Splits at any run of white space, so the lists above may wrap over lines. A text must not begin
 * or end with a space, or an empty word would be asked for.
 */
const words = (text: string) => text.split(/\s+/);

/** Everything that clients ask of the line for reference data. */
function questions(): readonly Message[] {
  // The segments come from the client's own configuration, so a tag added there is asked for here
  // without a change to this test.
  const text = readFileSync(new URL('../../src/app-config.json', import.meta.url), 'utf8');
  const { metaTags } = JSON.parse(text) as { readonly metaTags: { readonly SYS: readonly string[] } };
  const SEG = metaTags.SYS.join(',');
  // Pairs rather than a record, because a TYP such as 11 is asked several times with different
  // parameters. Each pair becomes a message with MT 99 below.
  const content: readonly (readonly [TYP: number, question: Message])[] = [
    [0, {}],
    [1, { EXG: 'GLF' }],
    [2, { EXG: 'GLF' }],
    [5, { APM: { PRTF_SYM: [ACME], EXG: 'NSDQ' } }],
    [6, { APM: { INDEX_SYM: [ACME], PERIOD: '1YR' } }],
    [7, { SYM: ACME }],
    [11, { SYM: 'NSDQ~WRLD', PRD: '1YR', APM: { CAT: words(PRODUCT) } }],
    [11, { TKN: 'store_overview', APM: { BENCHMARK: 'US~TEC1' } }],
    [11, { TKN: 'cfd_contract_specification', SYM: 'STCFD~XAU' }],
    [11, { TKN: 'sr', SYM: ACME }],
    [12, { PGS: 500, APM: { TYPE: 'STORE', FNC: '(_tcl1 == 4) || (_tcl2 == 51)', OUT: words(STORE) } }],
    [13, { SYM: 'BOND~B1' }],
    [13, { TKN: 'ytm_price', SYM: 'BOND~B1', APM: { CAT: ['YTM_PRICE'], PRESENT: '98' } }],
    [14, { SYM: ACME, APM: { CAT: words(ANALYSTS) } }],
    [15, { APM: { CAT: ['NEWS_SEARCH'] } }],
    [15, { EXG: 'GLF', APM: { CAT: ['ANNS'] } }],
    [16, { SYM: ACME }],
    [17, { PRM: 'n200' }],
    [18, { TKN: `1|${ACME}`, SYM: ACME, APM: { CAT: ['PERFORMANCE', 'TREND'], PERFORMANCE_PRD: '1MO' } }],
    [19, { TKN: 'LIST', APM: { MTYPE: 'LIST' } }],
    [19, { TKN: 'NOTIFLIST', APM: { MTYPE: 'NOTIFLIST' } }],
    [20, {}],
  ];
  return [
    { MT: 30, SYM: ACME },
    { MT: 40, SYM: ACME },
    { MT: 41, TKN: `SYS|${SEG}`, SEG },
    { MT: 41, TKN: 'EXCH|TD', SEG: 'TD', EXG: 'GLF,BOND,STCFD' },
    { MT: 42, SYM: ACME, SEG: 'BSHEET,EARN,FNSTMT,INSTMT,KEY_STAT,RATIO,RFUND,RTA,RTECH' },
    { MT: 43, SYM: ACME },
    { MT: 44, PRM: 'a60' },
    { MT: 45, APM: { FNC: '(_price > 10)', EXG: ['NSDQ'], SCL: '_price', ORD: '0', OUT: words(SCREENER) } },
    { MT: 46, SYM: ACME },
    { MT: 47, SYM: ACME },
    { MT: 60 },
    ...content.map(([TYP, question]) => ({ MT: 99, TYP, ...question })),
  ];
}

const searches = [
  'symbols?q=a',
  'chart/history?exg=NSDQ&sym=ACME',
  'chart/intraday?exg=NSDQ&sym=ACME&period=1DY&frequency=1HR',
  'corporate-actions?key=NSDQ~ACME',
];

const inquiries = `2/11 2/12 2/17 2/29 2/30 2/31 2/32 2/43 2/60 2/61 3/52 3/53 3/54 3/57 3/58 3/59 3/60 3/61 3/62 3/63 3/64
  3/65 3/66 3/70 3/71 3/72 3/73 3/74 3/75 3/76 3/77 3/78 3/79 3/80 3/81 3/82 4/5 4/6 4/11 10/1 10/14 10/18 10/20 11/10 15/14
  15/17 15/37 15/39 15/45 5/7 5/23 5/14`;

/**
 * Objects and arrays are rebuilt and keep their keys and order; null goes to `write` like any
 * other leaf. Elements of an array carry the name of the array: `{ a: [true, 5] }` calls `write`
 * with "a" twice, and `flagsAs(1, 0)` makes `{ a: [1, 5] }` of it.
 */
function written(value: unknown, write: Write, name = ''): unknown {
  if (Array.isArray(value)) return value.map(each => written(each, write, name));
  if (typeof value !== 'object' || value === null) return write(name, value);
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, written(each, write, key)]));
}

/**
 * Touches nothing but real booleans, so numbers and texts that already stand for a flag stay as
 * they are.
 */
const flagsAs =
  (yes: unknown, no: unknown): Write =>
  (_name, value) =>
    typeof value === 'boolean' ? (value ? yes : no) : value;

describe('An answer reads the same, however its values are written:', () => {
  let answers: readonly string[];

  beforeAll(async () => {
    const world = new TestWorld();
    const line = world.connect('/meta');
    const { bearer } = world.logIn('700123');
    const found = await Promise.all(searches.map(path => world.request('GET', `/search/${path}`, bearer)));
    const all = [
      ...questions().map(question => line.ask(question)),
      ...found.map(({ body }) => renamed(body as Message)),
    ];
    // Texts instead of objects: each test parses a copy of its own, and no reader can change what
    // a later test sees.
    answers = all.map(answer => JSON.stringify(answer));
    await world.close();
    // An answer without any object or list inside would make the comparisons below pass without
    // proving anything. The filter names such answers in the failure.
    const isEmpty = (answer: Message) => !Object.values(answer).some(part => typeof part === 'object');
    expect(all.filter(isEmpty)).toEqual([]);
  });

  // The one way of reading for all price tests. Each call gets a new Set, so nothing is carried
  // from one answer to the next.
  const read = (answer: unknown) => keepSoundValues(readHead(answer as Message), new Set(), readWritten);

  it('prices and contents as texts, numbers and flags that nobody has to turn', () => {
    // Their readers take both.
    const isKnown = (name: string) => !['assetClass', 'strategy', 'type', '_nextCallDate'].includes(name);
    // Replaces each leaf by the name of its type, so 98 must still be a number after reading and
    // "98" still a text. Empty texts and the excepted names become undefined, which `toEqual`
    // treats like a missing member.
    const kinds: Write = (name, value) => (value !== '' && isKnown(name) ? typeof value : undefined);
    for (const answer of answers) {
      expect(written(read(JSON.parse(answer)), kinds)).toEqual(written(JSON.parse(answer), kinds));
    }
  });

  it.each<[string, Write]>([
    ['in other forms', otherForm],
    ['with flags as numbers', flagsAs(1, 0)],
    ['with flags as words', flagsAs('true', 'false')],
  ])('prices and contents %s', (_way, write) => {
    // Of exchanges this is a list, of their rules a flag, which is read where they are.
    const writeKnown: Write = (name, value) => (name === 'enabled' ? value : write(name, value));
    // Both sides pass through the reader, so this proves that the two forms agree, not which
    // values come out.
    for (const answer of answers) {
      expect(read(written(JSON.parse(answer), writeKnown))).toEqual(read(JSON.parse(answer)));
    }
  });

  it('orders, accounts and money', async () => {
    const brokerage = createBrokerage({ start: TEST_START, speed: 0, alwaysOpen: true });
    const line = await TestLine.open(await brokerage.listen(0));
    const frames: string[] = [];
    // Listens before the login, so that its answer is recorded and checked with the frames that
    // follow.
    line.socket.on('message', data => frames.push((data as Buffer).toString('utf8')));
    const { data } = await line.login('sara');
    const [own] = data['portfolioList'] as readonly Message[];
    // The same period under both pairs of names, which lets one set of data serve all inquiries.
    const period = { fromDate: '20260101', toDate: '20260604', startDate: '20260101', endDate: '20260604' };
    for (const inquiry of words(inquiries)) {
      const { header } = await line.request(inquiry, { ...own, ...period, currency: 'USD', exchange: 'NSDQ' });
      // The inquiry stands on both sides only to be named when its error code is not 0.
      expect([inquiry, header.errorCode]).toEqual([inquiry, 0]);
    }
    for (const frame of frames) {
      // Only the data are rewritten. The head goes back as it came.
      const { HED, DAT } = JSON.parse(frame) as Message;
      expect(readTradeAnswer(JSON.stringify({ HED, DAT: written(DAT, writeField) }))).toEqual(readTradeAnswer(frame));
    }
    await brokerage.close();
  });
});

/** As the client does with what the search services send. */
function renamed(answer: Message): Message {
  // Answers without CORP_ACT come back as an equal copy. A field that the table does not know
  // keeps its name.
  const actions = answer['CORP_ACT'] as readonly Message[] | undefined;
  const names: Readonly<Record<string, string>> = corporateActionFields;
  const rename = (action: Message) =>
    Object.fromEntries(Object.entries(action).map(([name, value]) => [names[name] ?? name, value]));
  return { ...answer, ...(actions && { CORP_ACT: actions.map(rename) }) };
}

/** What has no field of its own stands in a table with free names, where each reader knows what to expect. */
function writeField(tag: string, value: unknown): unknown {
  // Goes from the tag to its name and from the name to the field, since the frame carries nothing
  // but tags.
  const field = tradeFieldByName.get(TradeResponseTags.get(tag)?.name ?? '');
  if (!field) return value;
  // Fields of type "f" take the opposite way for 0 and 1: 1 becomes true and 0 becomes false.
  // Other values go through `otherForm`, so 250 becomes "250" and true becomes "Y".
  return field.type === 'f' && (value === 0 || value === 1) ? value === 1 : otherForm(tag, value);
}
