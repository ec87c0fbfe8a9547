import { Component } from '@angular/core';
import { OrderStatus } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { LiteOrderTicketComponent } from './lite-order-ticket.component';

const PLACE = { widgetId: 'liteOrderTicket', outletId: 'area1' };
const LISTED = { exchange: 'GLF', symbol: '1010', side: '1', orderQuantity: 20, orderStatus: '0', clientOrderId: '18' };

describe('A ticket whose order nobody has answered', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    UserState.getInstance().enableFaceLift = true;
    OrderEntityRegistry.clear();
    desk = new TradingDesk();
    desk.list('1010');
    vi.useFakeTimers({ shouldAdvanceTime: true });
  });

  afterEach(() => {
    UserState.getInstance().enableFaceLift = false;
    vi.useRealTimers();
  });

  /** Its price is the proposed one; the market moves on while the answer is awaited. */
  async function sendInVain() {
    desk.quote('1010');
    const fixture = await desk.open(LiteOrderTicketComponent, PLACE);
    const ticket = fixture.componentInstance;
    ticket.entry.onOrderQuantityChange('20');
    const submit = async () => {
      void ticket.onClickSubmit();
      await vi.advanceTimersByTimeAsync(50);
      @Component({ template: '' })
      class StepComponent {
        readonly lastStep = new LastStep(() => ticket.orderEntity, {
          outletId: () => PLACE.outletId,
          submitted: step => {
            ticket.onStepSubmitted(step);
          },
        });
      }
      void (await desk.open(StepComponent)).componentInstance.lastStep.submit();
    };
    await submit();
    await vi.advanceTimersByTimeAsync(10_010);
    desk.quote('1010', { bestAskPrice: 252 });
    await vi.advanceTimersByTimeAsync(1600);
    return { fixture, ticket, submit };
  }

  async function list(orderList: readonly object[]): Promise<void> {
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList });
    await vi.advanceTimersByTimeAsync(100);
  }

  it('begins the next one once it is found, though the market has moved', async () => {
    const { ticket } = await sendInVain();
    await list([LISTED]);
    expect(ticket.orderEntity.orderQuantity).not.toBe(20);
  });

  it('is no draft for who leaves the page to look for it', async () => {
    const { fixture } = await sendInVain();
    fixture.destroy();
    await list([LISTED]);
    const { orderEntity } = (await desk.open(LiteOrderTicketComponent, PLACE)).componentInstance;
    expect(orderEntity.orderQuantity).not.toBe(20);
  });

  it('sends no second one unasked when the first arrives late', async () => {
    const { submit } = await sendInVain();
    await list([]);
    desk.reportOrder({ ...LISTED, orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await submit();
    await vi.advanceTimersByTimeAsync(100);
    expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
  });
});
