/*
 * Sends price frames through tersePrice as JSON text and compares the parsed results with a table.
 * One frame can become two, one or none, so each row expects a list.
 */
import { tersePrice } from './terse-price';

describe('prices and contents, told tersely', () => {
  // Splitting a quote takes both a date and a trade count column; exchange and symbol go into both
  // frames, the date only into the first. In the depth row 231 is blanked because the next column,
  // 232, holds 0. PAGE number 2 becomes PGI 1.
  it.each([
    [
      'a quote of a new day',
      { MT: 10, HED: '4|3|5|7|11|23', DAT: 'GLF|1010|20250604|064500|249.5|3' },
      [
        { MT: '10', HED: '4|3|5', DAT: 'GLF|1010|20250604' },
        { MT: '10', HED: '4|3|7|11|23', DAT: 'GLF|1010|64500|249.5|3' },
      ],
    ],
    [
      'the end of a side',
      { MT: 20, HED: '4|3|227|230|231|232|233|', DAT: 'GLF|1010|0|1|0|0|0|' },
      [{ MT: '20', HED: '4|3|227|230|231|232|233|', DAT: 'GLF|1010|0|1||0|0|' }],
    ],
    [
      'trades',
      { MT: 30, SYM: 'GLF~1010', TNS: [{ tradeSequence: 3, lastTradedTime: '064500', lastQty: 5 }] },
      [{ MT: '30', TNS: [{ lastTradedTime: 64500, lastQty: '5' }] }],
    ],
    [
      'an empty list',
      { MT: 99, TKN: 'x', TYP: 2, STC: -119, NOR: 0, RESEARCH: [] },
      [{ MT: '99', TKN: 'x', STC: '200', NOR: '0', RESEARCH: [] }],
    ],
    [
      'alerts',
      { MT: 99, TKN: 'LIST', TYP: 9, STC: 200, PAGE: { number: 2, totalElements: 11 }, CONTENT: [{ alertID: 'a' }] },
      [{ MT: '99', TKN: 'LIST', STC: '200', NOR: '11', PGI: '1', CONTENT: [{ alertID: 'a' }] }],
    ],
    ['exchanges', { MT: 41, TKN: 'SYS|EXG', EXG: [{}] }, [{ MT: '41', TKN: 'SYS|EXG', EXG: [{}] }]],
    [
      'symbols',
      { MT: 40, SYMS: [{ symbolCode: '1010', assetClass: 5 }, { symbolCode: 'ACME' }] },
      [{ MT: '40', SYMS: [{ symbolCode: 1010, assetClass: '5' }, { symbolCode: 'ACME' }] }],
    ],
    ['what a feed does not know', { MT: 10, SYM: 'GLF~0', STC: -119 }, []],
    ['settings as they were saved', { MT: 61, WEB: { tcl1: 3 } }, [{ MT: '61', WEB: { tcl1: 3 } }]],
  ])('gives %s', (_name, frame, expected) => {
    // Values keep their JSON type in the comparison, so '10' and 10 differ.
    expect(tersePrice(JSON.stringify(frame)).map(each => JSON.parse(each) as unknown)).toEqual(expected);
  });
});
