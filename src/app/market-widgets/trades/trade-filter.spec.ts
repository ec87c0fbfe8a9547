import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { TradeFilter, everyTrade, markSuccessive, passes } from './trade-filter';

const trade = (values: object) => new TimeAndSalesEntity({ exchangeCode: 'GLF', symbolCode: 'A', ...values });

describe('passes', () => {
  const sold = trade({ turnOver: 100, lastQty: 10, typeString: 'SELL' });

  it.each<[Partial<TradeFilter>, boolean]>([
    [{}, true],
    [{ tradeValueAbove: 0, tradeValueBelow: 100 }, false],
    [{ tradeValueAbove: 99, tradeValueBelow: 101 }, true],
    [{ tradeQuantityAbove: 10 }, false],
    [{ tradeQuantityBelow: 11 }, true],
    [{ buyOrders: false }, true],
    [{ sellOrders: false }, false],
    [{ buyOrders: false, sellOrders: false }, false],
  ])('asked for %j', (filter, expected) => {
    expect(passes(sold, { ...everyTrade, ...filter })).toBe(expected);
  });
});

describe('markSuccessive', () => {
  const tradesOf = (symbols: string) => [...symbols].map(symbolCode => trade({ symbolCode }));
  const marksOf = (trades: readonly TimeAndSalesEntity[]) =>
    trades.map(({ isSuccessiveTransaction }) => (isSuccessiveTransaction ? 'x' : '-')).join('');

  it('marks neighbours of one symbol, also those that come later', () => {
    const trades = tradesOf('AABCC');
    markSuccessive(trades);
    expect(marksOf(trades)).toBe('xx-xx');
    const added = tradesOf('ABA');
    markSuccessive(added, trades[0]);
    expect(marksOf([...added, ...trades])).toBe('--xxx-xx');
    const [earlier] = tradesOf('B');
    markSuccessive(tradesOf('A'), earlier);
    expect(earlier?.isSuccessiveTransaction).toBe(false);
  });
});
