import { OrderStatus } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { internalError } from './order-submission';
import { TradeResponse, isResponse } from './trade-response';

describe('The answer to an order', () => {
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
