/*
 * Checks the last step as the customer meets it: what the button sends, what the note says and
 * where the focus goes. Each test opens a ticket around one order that is ready to be confirmed,
 * then changes that order, the line or the list of orders, and presses the button. `TradingDesk`
 * counts the requests and plays the server, so an order stays on its way until a test reports on
 * it.
 */
import { Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { OrderSides, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeRequests } from '@protocol/trade/requests';
import { ConnectionStatus } from '@app/constants/connections';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { LastStep } from './last-step';
import { LastStepComponent } from './last-step.component';

/**
 * With a commission the charges count as known, so they hold nothing back; the test of late
 * charges clears it.
 */
const ORDER = { exchangeCode: 'GLF', symbolCode: '1010', side: OrderSides.Buy, orderQuantity: 5, commission: 1 };

Object.assign(Element.prototype, { getClientRects: () => [{}] }); // nothing is laid out here

describe('LastStepComponent', () => {
  let desk: TradingDesk;
  let order: OrderTicketEntity;
  let fixture: ComponentFixture<unknown>;

  beforeEach(async () => {
    desk = new TradingDesk();
    order = new OrderTicketEntity({ ...ORDER, securityAccountNumber: 'S1', step: 'confirmation' });
    @Component({
      imports: [LastStepComponent],
      template: `<app-last-step command="Buy" [step]="lastStep">Five shares</app-last-step>`,
    })
    class TicketComponent {
      /**
       * `submitted` does nothing, so the component stays on the page after an accepted order, like
       * a window that is still closing.
       */
      readonly lastStep = new LastStep(() => order, { submitted: () => undefined });
    }
    fixture = await desk.open(TicketComponent);
  });

  const sendButton = () =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLButtonElement>('.actions button')].at(-1);
  const status = () => (fixture.nativeElement as HTMLElement).querySelector('.step [role=status]')?.textContent;

  /** How many orders have left by now. */
  async function press(times = 1): Promise<number> {
    // No waiting between the clicks: all of them come before the page has had time to lock the
    // button.
    for (let i = 0; i < times; i++) sendButton()?.click();
    await fixture.whenStable();
    // The count runs on through a test, so a second 1 means that no further order has left.
    return desk.requests(TradeRequests.OrderSubmit).length;
  }

  it('sends once, however often it is pressed, also after the answer', async () => {
    expect(document.activeElement).toBe(sendButton());
    expect(await press(3)).toBe(1);
    desk.reportOrder({ exchange: 'GLF', symbol: '1010', orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await vi.waitFor(() => {
      expect(order.step).toBe('form');
    });
    // The same entity is filled again, so only what the step remembers of the former order can
    // hold this one back.
    Object.assign(order, { ...ORDER, step: 'confirmation' }); // the next one, before this window has closed
    expect(await press()).toBe(1);
  });

  it('waits for the line, and says so, but not of an order that has left', async () => {
    const cut = { status: ConnectionStatus.Disconnected, isSilent: false };
    desk.line.set(cut);
    expect(await press()).toBe(0);
    expect(status()).toContain('ORDER_WAITS_FOR_LINE');
    desk.line.set({ status: ConnectionStatus.Connected, isSilent: false });
    await fixture.whenStable();
    // This note appears only after a break was seen; a line that was there from the start is not
    // mentioned.
    expect([status()?.trim(), await press()]).toEqual(['LINE_IS_BACK', 1]);
    // The order is on its way by now, and that reason comes before the missing line.
    desk.line.set(cut);
    await fixture.whenStable();
    expect(status()?.trim()).toBe('SENDING_ORDER');
  });

  it('says again at each press that it waits for the charges, and leads to the question once they are late', async () => {
    // The fake clock also runs on with the real one, so that waiting for the page inside `press`
    // still ends.
    vi.useFakeTimers({ shouldAdvanceTime: true });
    const element = fixture.nativeElement as HTMLElement;
    order.commission = undefined;
    const said: (Element | null)[] = [];
    for (let i = 0; i < 2; i++) {
      expect(await press()).toBe(0);
      // The elements are kept, not their texts, which are equal: the number of vain presses is
      // part of a note's id, so each press brings a new element.
      said.push(element.querySelector('.step [role=status] p'));
    }
    expect(said.map(note => note?.textContent)).toEqual(['ORDER_WAITS_FOR_CHARGES', 'ORDER_WAITS_FOR_CHARGES']);
    expect(said[0]).not.toBe(said[1]); // only what is new on the page is spoken
    vi.advanceTimersByTime(5000);
    vi.useRealTimers();
    await fixture.whenStable();
    // With the question open, a press sends nothing and moves the focus to the checkbox instead.
    expect([status()?.trim(), await press()]).toEqual(['CHARGES_UNKNOWN', 0]);
    expect(document.activeElement).toBe(element.querySelector('mat-checkbox input'));
    order.commission = 1;
    await fixture.whenStable();
    // The checkbox has gone with the question. The focus goes to the summary and not to the
    // button, where the next key would send the order.
    expect(document.activeElement).toBe(element.querySelector('.summary'));
  });

  it('sends no amendment of an order that was filled meanwhile, and says so', async () => {
    const { Amend, AmendOrderTypes } = TradingRuleTypes;
    // For this exchange, queued orders and limit orders can be amended, so at first nothing stands
    // against the amendment.
    const rules = new Map<TradingRuleTypes, string>([
      [Amend, OrderStatus.QUEUED],
      [AmendOrderTypes, OrderTypes.Limit],
    ]);
    TestBed.inject(TradeUserDataStore).exchangeConfigMap = new Map([['GLF', rules]]);
    const amended = TestBed.inject(OrderListDataStore).getOrderDetail('17');
    Object.assign(amended, { ...ORDER, orderType: OrderTypes.Limit, orderStatus: OrderStatus.QUEUED });
    // The number ties the ticket to the listed order, whose later changes the step has to notice.
    Object.assign(order, { clientOrderId: '17', isAmendOrder: true });
    await fixture.whenStable();
    expect(status()?.trim()).toBe('');
    // 6 are filled, but the amendment asks for 5 in all.
    amended.filledQty = 6;
    expect(await press()).toBe(0);
    expect(status()).toContain('QTY_BELOW_FILLED');
    amended.orderStatus = OrderStatus.FILLED;
    expect(await press()).toBe(0);
    expect(status()).toContain('CANNOT_AMEND_ORDER');
  });

  it('sends nothing that has gone back to its form while the window closes', async () => {
    order.step = 'form';
    expect(await press()).toBe(0);
  });
});
