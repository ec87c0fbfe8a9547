import { readDepthFrame, writeDepthFrame } from './depth-frame';
import { readFieldFrame, writeFieldFrame } from './field-frame';
import { PriceMessageTypes } from './message-types';

interface Frame {
  readonly MT: number;
  readonly HED: string;
  readonly DAT: string;
}

function frameOf(text: string): Frame {
  return JSON.parse(text) as Frame;
}

describe('field frames', () => {
  it.each([
    [
      'a changed quote',
      '{"MT":10,"HED":"4|3|11|12|13|14|21|23","DAT":"NSDQ|ACME|101.3|100|0.8|0.8|812100|1461"}',
      {
        exchangeCode: 'NSDQ',
        symbolCode: 'ACME',
        lastTradePrice: 101.3,
        lastQty: 100,
        change: 0.8,
        perChange: 0.8,
        volume: 812100,
        trades: 1461,
      },
    ],
    [
      'an exchange with its states',
      '{"MT":14,"HED":"4|5|60|8|61|65","DAT":"GLF|20250604|073015|2|{\\"1\\":\\"0530\\",\\"2\\":\\"0600\\"}|0"}',
      {
        exchangeCode: 'GLF',
        marketDate: '20250604',
        marketTime: '073015',
        marketStatus: 2,
        marketStates: { 1: '0530', 2: '0600' },
        delayTime: 0,
      },
    ],
    [
      'a trade',
      '{"MT":30,"HED":"4|3|92|7|11|12|90|91|93","DAT":"NSDQ|ACME|1461|141503|101.3|100|10130|BUY|1"}',
      {
        exchangeCode: 'NSDQ',
        symbolCode: 'ACME',
        tradeSequence: 1461,
        lastTradedTime: '141503',
        lastTradePrice: 101.3,
        lastQty: 100,
        turnOver: 10130,
        typeString: 'BUY',
        splits: 1,
      },
    ],
    [
      'an option contract, whose code holds backslashes',
      '{"MT":10,"HED":"4|3|2|41","DAT":"OPRA|ACME\\\\25F20\\\\100|1|0"}',
      { exchangeCode: 'OPRA', symbolCode: 'ACME\\25F20\\100', isSnapshotFrame: true, isSuspended: false },
    ],
  ])('carry %s in both directions', (_, text, record) => {
    const { MT, HED, DAT } = frameOf(text);
    expect(readFieldFrame(HED, DAT)).toEqual(record);
    expect(writeFieldFrame(MT, record)).toBe(text);
  });

  it('leave out what is empty, unreadable, unknown or cut off', () => {
    const record = readFieldFrame('4|3|11|12|999|61|21|22', 'NSDQ|ACME||oops|7|{"1":|5');
    expect(record).toEqual({ exchangeCode: 'NSDQ', symbolCode: 'ACME', volume: 5 });
  });

  it.each([
    ['0.0342', 3.42],
    ['-', '-'],
  ])('tell the dividend yield %s in per cent', (text, dividendYield) => {
    expect(readFieldFrame('4|37', `NSDQ|${text}`)).toEqual({ exchangeCode: 'NSDQ', dividendYield });
  });

  it('write only the named fields, exchange and symbol first', () => {
    const quote = { lastTradePrice: 5, symbolCode: 'ACME', exchangeCode: 'NSDQ', volume: undefined, unknown: 1 };
    expect(writeFieldFrame(10, quote, ['volume', 'unknown', 'lastTradePrice'])).toBe(
      '{"MT":10,"HED":"4|3|11","DAT":"NSDQ|ACME|5"}',
    );
  });

  it.each([
    [0.0000001, '0.0000001'],
    [1e21, '1000000000000000000000'],
    [Number.NaN, ''],
    ['a|b', 'a b'],
  ])('write %s as a plain value', (value, text) => {
    expect(frameOf(writeFieldFrame(10, { exchangeCode: 'X', dividendYield: value })).DAT).toBe(`X|${text}`);
  });
});

describe('depth frames', () => {
  const byPrice =
    '{"MT":20,"HED":"4|3|227|230|231|232|233|227|230|231|232|233|","DAT":"NSDQ|ACME|0|0|101.2|300|2|0|1|101.3|200|1|"}';
  const byOrder =
    '{"MT":22,"HED":"4|3|221|230|231|232|234|221|230|231|232|234|","DAT":"NSDQ|ACME|0|0|101.2|200|MM1|0|1|101.3|200|MM4|"}';

  it.each([
    ['price', byPrice, { depthID: 0, depthType: 0, depthValueRaw: 101.2, depthQtyRaw: 300, depthSplit: 2 }],
    ['order', byOrder, { depthID: 0, depthType: 0, depthValueRaw: 101.2, depthQtyRaw: 200, mmId: 'MM1' }],
  ])('carry rows by %s in both directions, with and without the last pipe', (_, text, firstRow) => {
    const { MT, HED, DAT } = frameOf(text);
    const depth = readDepthFrame(HED, DAT);
    expect(depth.rows).toHaveLength(2);
    expect(depth.rows[0]).toEqual(firstRow);
    expect(readDepthFrame(HED.slice(0, -1), DAT.slice(0, -1))).toEqual(depth);
    expect(writeDepthFrame(MT, depth.exchangeCode, depth.symbolCode, depth.rows)).toBe(text);
  });

  it('say that a side is empty by its first row of quantity 0', () => {
    const emptied = { depthID: 0, depthType: 1, depthValueRaw: 0, depthQtyRaw: 0, depthSplit: 0 };
    const { HED, DAT } = frameOf(writeDepthFrame(PriceMessageTypes.DepthByPriceAllRecords, 'NSDQ', 'ACME', [emptied]));
    expect(readDepthFrame(HED, DAT).rows).toEqual([emptied]);
  });

  it('end before a row whose price, quantity or place is no number', () => {
    const HED = '4|3|227|230|231|232|227|230|231|232|227|230|231|232';
    const depth = readDepthFrame(HED, 'NSDQ|ACME|0|0|101.|300|1|0|oops|5|2|0|99|5');
    expect(depth.rows).toEqual([{ depthID: 0, depthType: 0, depthValueRaw: 101, depthQtyRaw: 300 }]);
    expect(depth).toMatchObject({ exchangeCode: 'NSDQ', symbolCode: 'ACME', unreadable: '231: oops' });
  });
});
