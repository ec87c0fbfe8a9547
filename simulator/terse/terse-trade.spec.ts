/*
 * Builds answers with the protocol's writer, shortens them with terseTrade and reads them back
 * with the protocol's reader, so a form that this reader can't take in fails here.
 */
import { readTradeAnswer, writeTradeAnswer } from '@protocol/trade/envelope';
import { terseTrade } from './terse-trade';

const header = { messageGroup: 4, messageType: 102, clientRequestId: 'R1', responseStatus: 1, errorCode: 0 };

describe('a terse answer', () => {
  it('says the same in another form', () => {
    const first = { clientOrderId: '101', symbol: '1010', orderQuantity: 1.5 };
    const orderList = [{ ...first, averagePrice: 9 }, { clientOrderId: '7A' }];
    const holdingList = [{ symbol: 'ACME', holdingType: 1, sellPending: 0, isCoveredCallMaster: 0, isin: null }];
    const [frame = ''] = terseTrade(
      writeTradeAnswer(header, { orderList, holdingList, entitlementArray: ['STORE_ENABLED', 'OTHER'], isin: '' }),
    );
    // Lists come reversed, so 7A leads, and a lone holding stands without its array. sellPending
    // goes only because it is 0, isin only where it is empty text and not null.
    expect((JSON.parse(frame) as { DAT: unknown }).DAT).toEqual({
      ORD_LST: [{ CL_ORD_ID: '7A' }, { CL_ORD_ID: 101, SYM: 1010, ORD_QTY: '1.5' }],
      HLD_LST: { SYM: 'ACME', IS_COV_CLL_MSTR: 'N', ISIN: null },
      ENTL_ARR: '["OTHER",5]',
    });
    // Reading restores types and the array around one holding, but not the order.
    expect(readTradeAnswer(frame)).toMatchObject({
      ok: true,
      data: {
        orderList: [{ clientOrderId: '7A' }, first],
        holdingList: [{ symbol: 'ACME', isCoveredCallMaster: 0 }],
      },
    });
  });

  it.each([
    ['a request for money by its header alone', header, { status: 1, referenceId: 'M1' }, { referenceId: 'M1' }],
    ['a refused order without its record', { ...header, messageGroup: 1, responseStatus: 0 }, { orderDetail: {} }, {}],
  ])('tells of %s', (_case, told, data, left) => {
    const [frame = ''] = terseTrade(writeTradeAnswer(told, data));
    // The request id is dropped always, the error code only because it is 0.
    const { clientRequestId: _id, errorCode: _code, ...rest } = told;
    expect(readTradeAnswer(frame)).toEqual({ ok: true, header: rest, data: left });
  });
});
