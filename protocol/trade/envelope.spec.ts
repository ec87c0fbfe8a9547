import { readTradeData, writeTradeData } from './data';
import { readTradeAnswer, readTradeRequest, tradeAnswerOf, writeTradeAnswer, writeTradeRequest } from './envelope';
import { tradeAnswerTexts, tradeDataTexts, tradeRequestTexts } from './fixtures/messages';

describe('trade envelopes', () => {
  it.each(tradeRequestTexts)('read and write the request %s', text => {
    const request = readTradeRequest(text);
    expect(request.ok && writeTradeRequest(request.header, request.data)).toBe(text);
  });

  it.each(tradeAnswerTexts)('read and write the answer %s', text => {
    const answer = readTradeAnswer(text);
    expect(answer.ok && writeTradeAnswer(answer.header, answer.data)).toBe(text);
  });

  it.each(tradeDataTexts)('read and write the data of %s: %s', (_, text) => {
    const data = readTradeData(JSON.parse(text));
    expect(Object.keys(data)).toHaveLength(Object.keys(JSON.parse(text) as object).length);
    expect(JSON.stringify(writeTradeData(data))).toBe(text);
  });

  it('write the header in the order that the back end expects', () => {
    const header = {
      institutionId: '1',
      loginName: 'sara',
      jwtToken: 'j',
      clientRequestId: 'r',
      compressionType: 0,
      clientIP: 'i',
      language: 'EN',
      userId: 'u',
      sessionId: 's',
      clientVersion: 'v',
      channelId: 36,
      messageType: 1,
      messageGroup: 5,
    };
    expect(writeTradeRequest(header)).toBe(
      '{"HED":{"VER":"HXL_JSON_3.0","MSG_GRP":5,"MSG_TYP":1,"CHNL_ID":36,"CL_VER":"v","SESN_ID":"s","USR_ID":"u",' +
        '"LANG_ID":"EN","CL_IP":"i","COMPRSSN":0,"CL_REQ_ID":"r","JWT_TKN":"j","LGN_NME":"sara","INST_CODE":"1"},"DAT":{}}',
    );
  });

  it.each(['', '{"HED":{"MSG_GRP":1,', 'null', '[]', '{"HED":[]}', '{"HED":{"MSG_GRP":1}}', '{"DAT":{}}'])(
    'refuse the request %s',
    text => expect(readTradeRequest(text).ok).toBe(false),
  );

  it('read the answer to an unreadable text, which has no group and type', () => {
    expect(readTradeAnswer('{"HED":{"ERR_CDE":"4","RES_STS":0}}')).toEqual({
      ok: true,
      header: { errorCode: 4, responseStatus: 0 },
      data: {},
    });
    expect(tradeAnswerOf(undefined).ok).toBe(false);
  });

  it.each([
    ['1', 1],
    ['5', 5],
    ['SUCCESS', 1],
    ['FAILED', 0],
    ['LATER', undefined],
  ])('read the status "%s"', (status, expected) => {
    const answer = readTradeAnswer(JSON.stringify({ HED: { RES_STS: status } }));
    expect(answer.ok && answer.header.responseStatus).toBe(expected);
  });
});

describe('trade data', () => {
  it.each([
    ['text stays text', { CL_ORD_ID: '0017' }, { clientOrderId: '0017' }],
    ['number from text', { ORD_QTY: '12.5' }, { orderQuantity: 12.5 }],
    ['unreadable number', { ORD_QTY: 'many' }, { orderQuantity: 'many' }],
    ['flag', { IS_PWD_HSH: '1' }, { isPasswordHashed: 1 }],
    ['boolean from text', { UPR_CSE_REQD: 'true' }, { upperCaseRequired: true }],
    ['boolean from a number', { UPR_CSE_REQD: 0 }, { upperCaseRequired: false }],
    ['unreadable boolean', { UPR_CSE_REQD: 'maybe', ORD_PRC: 2 }, { upperCaseRequired: 'maybe', orderPrice: 2 }],
    ['boolean from a letter', { UPR_CSE_REQD: 'N' }, { upperCaseRequired: false }],
    ['flag from a letter', { IS_TRD_ENB: 'N', IS_DFLT: 'Y' }, { isTradeEnabled: 0, isDefault: 1 }],
    ['flag from a boolean', { IS_TRD_ENB: false, IS_DFLT: 'true' }, { isTradeEnabled: 0, isDefault: 1 }],
    ['number with zeros in front', { ORD_PRC: '007.50' }, { orderPrice: 7.5 }],
    ['record in place of a list', { ORD_LST: { CL_ORD_ID: 1 } }, { orderList: [{ clientOrderId: '1' }] }],
    ['list of values from text', { CUR_LST: 'KWD, USD' }, { currencyList: ['KWD', 'USD'] }],
    ['list of one value', { SEC_ACC_LST: '0130212345678901234' }, { securityAccountList: ['0130212345678901234'] }],
    ['list of one number', { ENTL_ARR: '5', CUR_LST: 7 }, { entitlementArray: ['5'], currencyList: ['7'] }],
    ['list of records from text', { ORD_LST: '[{"CL_ORD_ID":"1"}]' }, { orderList: [{ clientOrderId: '1' }] }],
    ['record', { ORD_DTL: { SYM: '1010', XYZ: 1 } }, { orderDetail: { symbol: '1010' } }],
    ['list of values', { CUR_LST: ['KWD', 'USD'] }, { currencyList: ['KWD', 'USD'] }],
    ['any value', { RSTRCT_CUR_LST: { '2': ['KWD'] } }, { restrictedCurrencyList: { '2': ['KWD'] } }],
    ['any value with records', { MSG_LOG: [{ MSG_SBJCT: 'Hi' }] }, { messageLog: [{ messageSubject: 'Hi' }] }],
    ['any value from text', { RSTRCT_CUR_LST: '{"2":["KWD"]}' }, { restrictedCurrencyList: { '2': ['KWD'] } }],
    ['any text', { MSG_LOG: '12' }, { messageLog: '12' }],
    ['null', { EXP_TME: null }, { expireTime: null }],
    ['unknown tag', { XYZ: 1, __proto__: null }, {}],
  ])('reads: %s', (_, data, record) => {
    expect(readTradeData(data)).toEqual(record);
  });

  it('leaves out of answers what says nothing', () => {
    const DAT = { ORD_LST: [{ CL_ORD_ID: '1', ORD_PRC: '', SYM: null }], CUR_LST: null, ISIN: 'null', ORD_QTY: '0' };
    const answer = readTradeAnswer(JSON.stringify({ HED: {}, DAT }));
    expect(answer).toMatchObject({ ok: true, data: { orderList: [{ clientOrderId: '1' }], orderQuantity: 0 } });
    expect(answer.ok && Object.keys(answer.data)).toHaveLength(2);
  });

  it('writes flags as numbers, keeps null and drops what has no value', () => {
    const record = { dayOrder: true, expireTime: null, stopPrice: undefined, orderPrice: Number.NaN, unknown: 1 };
    expect(writeTradeData(record)).toEqual({ DAY_ORD: 1, EXP_TME: null });
  });

  it('survives records that are nested without end', () => {
    const depth = 20_000;
    const data: unknown = JSON.parse(`${'{"ORD_DTL":'.repeat(depth)}{}${'}'.repeat(depth)}`);
    expect(() => readTradeData(data)).not.toThrow();
  });
});
