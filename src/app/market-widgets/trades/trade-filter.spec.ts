import { TestBed } from '@angular/core/testing';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { TradeFilterFormComponent } from './trade-filter-form.component';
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

it('applies no filter with a bound that is no number, but one with an empty bound', async () => {
  const fixture = TestBed.createComponent(TradeFilterFormComponent);
  fixture.componentRef.setInput('filter', { ...everyTrade, tradeValueAbove: 5, tradeValueBelow: 9 });
  const applied: TradeFilter[] = [];
  fixture.componentInstance.applied.subscribe(filter => applied.push(filter));
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const apply = async (text: string) => {
    const field = page.querySelector<HTMLInputElement>('input[inputmode=decimal]');
    if (field) field.value = text;
    field?.dispatchEvent(new Event('input'));
    page.querySelector('form')?.dispatchEvent(new Event('submit'));
    await fixture.whenStable();
    return [applied.length, page.querySelectorAll('[role=alert], [aria-invalid=true]').length];
  };
  expect([await apply('1.000.000'), await apply('')]).toEqual([
    [0, 2],
    [1, 0],
  ]);
});
