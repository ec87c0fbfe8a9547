import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { priceRequestTexts } from './fixtures/requests';
import { PriceMessageTypes } from './message-types';
import { readPriceRequest } from './read-request';
import { priceRequestText, PriceRequestParameters, splitSymbolRequest, writePriceRequest } from './request';

describe('price requests', () => {
  it.each(priceRequestTexts)('reads and writes %s', text => {
    const received = readPriceRequest(text);
    expect(received).toMatchObject({ ok: true, kind: 'request' });
    if (received.ok && received.kind === 'request') expect(priceRequestText(received.request)).toBe(text);
  });

  it.each<[string, PriceMessageTypes, PriceRequestParameters, string | undefined, string]>([
    [
      'subscribes symbols without placeholders and language',
      PriceMessageTypes.SnapshotSymbol,
      {
        subscribe: true,
        exgSyms: [
          ['NSDQ', 'ACME'],
          ['GLF', 'DEFAULT'],
          ['', ''],
          ['GLF', '1010'],
        ],
      },
      'EN',
      '{"MT":10,"RT":1,"SYM":"NSDQ~ACME,GLF~1010"}',
    ],
    [
      'releases with RT 0',
      PriceMessageTypes.ExchangeAndSubmarket,
      { subscribe: false, exgs: ['GLF', 'NSDQ'] },
      'EN',
      '{"MT":14,"RT":0,"EXG":"GLF,NSDQ"}',
    ],
    [
      'always has a token on the reference data socket',
      PriceMessageTypes.SymbolMeta,
      { exgSym: ['NSDQ', 'ACME'] },
      'EN',
      '{"MT":40,"TKN":"1","LAN":"EN","SYM":"NSDQ~ACME"}',
    ],
    [
      'sends the id of master data as token and drops the empty exchange list',
      PriceMessageTypes.MarketMeta,
      { id: 'SYS|TZD,CNT', exgs: [], segs: ['TZD', 'CNT'], apm: { INST_CODE: '1' } },
      'EN',
      '{"MT":41,"TKN":"SYS|TZD,CNT","LAN":"EN","SEG":"TZD,CNT","APM":{"INST_CODE":"1"}}',
    ],
    [
      'names the pages of a symbol by its key',
      PriceMessageTypes.FDPages,
      { exgSym: ['GLF', '1010'], segs: ['BSHEET', 'EARN'] },
      'EN',
      '{"MT":42,"TKN":"fd|GLF~1010","LAN":"EN","SYM":"GLF~1010","SEG":"BSHEET,EARN"}',
    ],
    [
      'sends the id of an announcement as parameter',
      PriceMessageTypes.AnnouncementDetail,
      { id: 'a7' },
      'EN',
      '{"MT":44,"TKN":"1","LAN":"EN","PRM":"a7"}',
    ],
    [
      'saves preferences without token and language',
      PriceMessageTypes.SavePreferences,
      { mode: 'UPDATE', operation: 'KEY', apm: { WEB: { version: '4', theme: 'DARK' } } },
      'EN',
      '{"MT":61,"TYP":"UPDATE","PRM":"KEY","APM":{"WEB":{"version":"4","theme":"DARK"}}}',
    ],
    [
      'adds the provider of the kind and keeps page 0',
      PriceMessageTypes.CommonDataRequest,
      { kind: CommonDataRequestKind.ResearchReports, pgi: 0, pgs: 10, apm: { CAT: ['1'] } },
      'AR',
      '{"MT":99,"TKN":"1","PID":"RESEARCH","TYP":0,"LAN":"AR","PGI":0,"PGS":10,"APM":{"CAT":["1"]}}',
    ],
  ])('%s', (_, type, parameters, language, text) => {
    expect(writePriceRequest(type, parameters, language)).toBe(text);
  });

  it('splits long symbol lists and leaves nothing of a list of placeholders', () => {
    const exgSyms = Array.from({ length: 201 }, (_, index) => ['GLF', `${index}`] as const);
    expect(splitSymbolRequest({ exgSyms }).map(({ syms }) => syms?.length)).toEqual([100, 100, 1]);
    expect(splitSymbolRequest({ exgSyms: [['DEFAULT', 'DEFAULT']] })).toEqual([]);
  });

  it.each([
    ['cut text', '{"MT":10,"SYM":"NS', { ok: false }],
    ['a list', '[]', { ok: false }],
    ['no type', '{"SYM":"NSDQ~ACME"}', { ok: false }],
    ['a symbol list of another kind', '{"MT":40,"TKN":"7","SYM":["NSDQ~ACME"]}', { ok: false, type: 40, token: '7' }],
    ['a list as parameters', '{"MT":45,"APM":[1]}', { ok: false, type: 45 }],
  ])('refuses %s', (_, text, failure) => {
    expect(readPriceRequest(text)).toMatchObject(failure);
  });

  it('reads a login by its numbered keys, whatever their order', () => {
    expect(readPriceRequest('{"134":"PT-5f1c","9":"1","MT":1,"62":36,"x":"?"}')).toEqual({
      ok: true,
      kind: 'login',
      login: { 9: '1', 62: '36', 134: 'PT-5f1c' },
    });
  });
});
