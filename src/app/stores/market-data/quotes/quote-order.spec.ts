import { QuoteOrder } from './quote-order';
import { StockEntity } from './stock-entity';

describe('QuoteOrder', () => {
  it('compares only what the same line has counted, also when its first quote counts nothing', () => {
    const order = new QuoteOrder();
    const stock = { trades: 600, marketDate: '20261224' } as StockEntity;
    expect(order.isOlder({ lastTradePrice: 249.5 }, stock)).toBe(false);
    expect(order.isOlder({ trades: 140 }, stock)).toBe(false);
    order.note({ trades: 141 }, stock);
    order.note({ trades: 140 }, stock); // one was cancelled
    expect(order.isOlder({ trades: 140 }, stock)).toBe(false);
    expect(order.isOlder({ trades: 139 }, stock)).toBe(true);
    expect(order.isOlder({ trades: 1, marketDate: '20261227' }, stock)).toBe(false);
    order.note({ marketDate: '20261227' }, stock);
    expect(order.isOlder({ trades: 1 }, stock)).toBe(false);
    order.note({ trades: 140 }, stock);
    order.beginLine();
    expect(order.isOlder({ trades: 1 }, stock)).toBe(false);
  });
});
