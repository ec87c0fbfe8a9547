import { DayTally } from './day-tally';
import { TimeAndSalesEntity } from './time-and-sales-entity';

describe('DayTally', () => {
  it('begins anew with the numbers of another day', () => {
    const tally = new DayTally();
    const trade = (tradeSequence: number, lastTradedTime: string, lastQty: number) =>
      new TimeAndSalesEntity({ tradeSequence, lastTradedTime, lastQty, lastTradePrice: 250 });
    tally.add([trade(1, '060000', 5), trade(2, '060100', 5), trade(1, '060000', 5)]);
    expect([...tally.volumes]).toEqual([[250, 10]]);
    tally.add([trade(1, '060030', 7)]);
    expect([...tally.volumes]).toEqual([[250, 7]]);
  });
});
