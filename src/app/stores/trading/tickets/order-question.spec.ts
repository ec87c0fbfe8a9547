import { Component } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TradingDesk } from '../submission/testing';
import { OrderQuestion } from './order-question';

describe('OrderQuestion', () => {
  it('is asked again until it is answered, or its ticket closes', async () => {
    const taken: unknown[] = [];
    @Component({ template: '' })
    class TicketComponent {
      readonly question = new OrderQuestion(TradeRequests.CashTransferRate, ({ rate }) => taken.push(rate));
    }
    const desk = new TradingDesk();
    const ticket = await desk.open(TicketComponent);
    vi.useFakeTimers();
    const asked = () => desk.requests(TradeRequests.CashTransferRate);
    void ticket.componentInstance.question.ask('KWD', 'USD');
    await vi.advanceTimersByTimeAsync(20_000);
    expect(asked()).toHaveLength(3);
    desk.answer(asked()[1], { rate: 3 });
    await vi.advanceTimersByTimeAsync(20_000);
    expect([taken, asked().length]).toEqual([[3], 3]);
    void ticket.componentInstance.question.ask('KWD', 'USD');
    ticket.destroy();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(asked()).toHaveLength(4);
    vi.useRealTimers();
  });
});
