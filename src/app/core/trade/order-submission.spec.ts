import { OrderStatus } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { internalError, isSameInstrument } from './order-submission';
import { TradeResponse, isResponse } from './trade-response';

describe('The answer to an order', () => {
  it.each([
    ['its symbol', '1010', { symbol: '1010', isin: 'XS1' }, true],
    ['its ISIN', 'XS1', { symbol: '1010', isin: 'XS1' }, true],
    ['the draft and the exchange of a built portfolio', '4711', { symbol: '4711.GLF' }, true],
    ['nothing else', '1010', { symbol: '1020' }, false],
  ])('is about what was ordered by %s', (_case, symbolCode, reported, expected) => {
    expect(isSameInstrument({ exchangeCode: 'GLF', symbolCode }, { exchange: 'GLF', ...reported })).toBe(expected);
  });

  it('has no status when the order never left', () => {
    const { header, data } = internalError('GLF', '1010', 'r2');
    expect(header.messageType).toBe(2000);
    expect((data['orderDetail'] as { orderStatus?: OrderStatus }).orderStatus).toBeUndefined();
  });

  it('is known by its group and its type', () => {
    const languageSaved = new TradeResponse({ header: { messageGroup: 15, messageType: 116 }, data: {} });
    expect(isResponse(languageSaved, TradeMetaGroups.Authentication, 116)).toBe(false);
    expect(isResponse(languageSaved, TradeMetaGroups.AdminService, 116)).toBe(true);
  });
});
