import { Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Entitlements } from '@protocol/codes/accounts';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { AdvancedOrderType } from '@app/stores/trading/tickets/order-conditions';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { AdvancedOrderButtonsComponent } from './advanced-order-buttons.component';
import { AdvancedOrderComponent } from './advanced-order.component';

const { GreatOrEqual, LessOrEqual } = ConditionOperator;

@Component({
  imports: [AdvancedOrderButtonsComponent, AdvancedOrderComponent],
  template: `
    <form (submit)="$event.preventDefault(); onClickSubmit()"><app-advanced-order [ticket]="this" /></form>
    <app-advanced-order-buttons [ticket]="this" />
  `,
})
class TicketStageComponent extends LiteOrderTicketBase {
  protected readonly view = WidgetTypes.AdvOrderTicket;
  protected override isAllowedSymbol(): boolean {
    return true;
  }
}

describe('AdvancedOrderComponent', () => {
  let desk: TradingDesk;
  let fixture: ComponentFixture<TicketStageComponent>;
  let users: TradeUserDataStore;

  beforeEach(async () => {
    OrderEntityRegistry.clear();
    TestBed.configureTestingModule({ providers: dateProviders });
    desk = new TradingDesk();
    desk.list('1010');
    desk.quote('1010');
    users = TestBed.inject(TradeUserDataStore);
    users.userEntity.entitlementArray = [Entitlements.BRACKET_ORDERS, Entitlements.CONDITIONAL_ORDERS];
    Object.assign(users.userEntity, { agreedToStopLossTakeProfit: 1, takeProfitLimit: 10, stopLossLimit: 0 });
    fixture = await desk.open(TicketStageComponent, { widgetId: WidgetTypes.AdvOrderTicket, outletId: 'area1' });
  });

  const ticket = () => fixture.componentInstance;
  const panel = () => (fixture.nativeElement as HTMLElement).querySelector('app-advanced-order') ?? document.body;

  async function press(text: string, within: Element = panel()): Promise<void> {
    const button = [...within.querySelectorAll('button')].find(entry => entry.textContent.includes(text));
    if (!button) throw new Error(`There is no button ${text}`);
    button.click();
    await fixture.whenStable();
  }

  async function type(id: string, text: string, within: Element = panel()): Promise<void> {
    const field = within.querySelector<HTMLInputElement>(`input[id^=${id}]`);
    if (!field) throw new Error(`There is no field ${id}`);
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  const box = () => panel().querySelector<HTMLInputElement>('input[type=checkbox]');

  async function tick(): Promise<void> {
    box()?.click();
    await fixture.whenStable();
  }

  it.each([
    [1, { isBracketOrderSelected: true, takeProfitVal: 300, stopLossVal: 240 }],
    [0, { isBracketOrderSelected: false, takeProfitVal: null, stopLossVal: null }],
  ])('begins with the prices of a signal if the customer has agreed to brackets: %s', async (agreed, expected) => {
    users.userEntity.agreedToStopLossTakeProfit = agreed;
    const symbol = { exchangeCode: 'GLF', symbolCode: '1010', side: OrderSides.Buy };
    const order = {
      ...symbol,
      takeProfitVal: 300,
      stopLossVal: 240,
      orderOperationModes: OrderTicketMode.invokeFromSignals,
    };
    fixture = TestBed.createComponent(TicketStageComponent);
    Object.assign(ticket(), { order, widgetId: WidgetTypes.AdvOrderTicket, outletId: 'area2' });
    await fixture.whenStable();
    expect(ticket().orderEntity).toMatchObject(expected);

    fixture.destroy(); // a phone shows another page, and comes back with the address alone
    fixture = TestBed.createComponent(TicketStageComponent);
    Object.assign(ticket(), { exgStock: ['GLF', '1010'], widgetId: WidgetTypes.AdvOrderTicket, outletId: 'area2' });
    await fixture.whenStable();
    expect(ticket().orderEntity).toMatchObject(expected);
  });

  it('places a bracket with one limit, and takes its prices away with it', async () => {
    await press('BRACKET_ORD');
    await tick();
    const { orderEntity } = ticket();
    expect(orderEntity).toMatchObject({ isBracketOrderSelected: true, takeProfitVal: 276.1, stopLossVal: null });
    await type('stopLossVal', '٢٤٠');
    expect(orderEntity.stopLossVal).toBe(240);
    expect(panel().textContent).not.toContain('STOP_LOSS_REACHED');
    await type('stopLossVal', '250.5'); // the last price, and below that of the order
    expect(panel().textContent).toContain('STOP_LOSS_REACHED');
    expect(ticket().entry.validateOrder(new Set(['stopLoss']))).toEqual([]);
    await tick();
    const none = { conditionType: OrderConditionType.NONE, takeProfitVal: null, stopLossVal: null };
    expect(orderEntity).toMatchObject({ isBracketOrderSelected: false, ...none });
    expect(panel().querySelector('app-bracket-fields')).not.toBeNull();
  });

  it('asks for the agreement and both limits first, and sends no order with them', async () => {
    Object.assign(users.userEntity, { agreedToStopLossTakeProfit: 0, takeProfitLimit: 0 });
    await press('BRACKET_ORD');
    await tick();
    const { orderEntity } = ticket();
    expect([orderEntity.isBracketOrderSelected, desk.messages]).toEqual([false, []]);

    const answerWith = async (takeProfit: string, stopLoss: string) => {
      const fields = panel().querySelectorAll<HTMLInputElement>('app-preferences-bracket-order input[appInput]');
      [takeProfit, stopLoss].forEach((text, index) => {
        const field = fields[index];
        if (!field) throw new Error('A limit has no field');
        field.value = text;
        field.dispatchEvent(new Event('input'));
      });
      await fixture.whenStable();
      await press('SAVE');
      desk.answer(desk.requests(TradeRequests.BracketOrderConfig).at(-1), { status: 1 });
      await fixture.whenStable();
    };
    await tick();
    await answerWith('8', '');
    await expect.poll(() => desk.messages.at(-1)).toBe('AMOUNT_EMPTY');
    expect(orderEntity.isBracketOrderSelected).toBe(false);
    await answerWith('8', '4');
    await expect.poll(() => [orderEntity.isBracketOrderSelected, orderEntity.step]).toEqual([true, 'form']);
  });

  it('offers a bracket for purchases alone, at a limit or at the market', async () => {
    await press('BRACKET_ORD');
    expect(box()?.disabled).toBe(false);
    ticket().entry.onOrderSideChange(OrderSides.Sell);
    await fixture.whenStable();
    expect(box()?.disabled).toBe(true);
    ticket().entry.onOrderSideChange(OrderSides.Buy);
    ticket().orderEntity.orderType = OrderTypes.Stop;
    await fixture.whenStable();
    expect(box()?.disabled).toBe(true);
  });

  it('adds no bracket to an order that waits for a price, and no condition to a bracket', async () => {
    const { entry, orderEntity } = ticket();
    entry.change(() => {
      entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
    });
    await press('BRACKET_ORD');
    await tick();
    await press(
      'BRACKET_ORD',
      (fixture.nativeElement as HTMLElement).querySelector('app-advanced-order-buttons') ?? undefined,
    );
    expect([box()?.disabled, panel().textContent]).toEqual([true, expect.stringContaining('CONDITION_OR_BRACKET')]);
    expect(orderEntity).toMatchObject({ condOrderField: ConditionalOrderFields.Last, isBracketOrderSelected: false });
    entry.change(() => {
      entry.conditions.onConditionFieldChange(ConditionalOrderFields.None);
    });
    await fixture.whenStable();
    await tick();
    expect([orderEntity.isBracketOrderSelected, ticket().draft.terms().condition]).toEqual([true, false]);
  });

  it('begins a bracket with its window, which keeps wrong levels, and shows good ones in the ticket', async () => {
    const buttons = (fixture.nativeElement as HTMLElement).querySelector('app-advanced-order-buttons') ?? document.body;
    await press('BRACKET_ORD', buttons);
    const page = document.querySelector('app-advanced-order-window') ?? document.body;
    expect(ticket().orderEntity.isBracketOrderSelected).toBe(true);
    await type('takeProfitVal', '100', page);
    await press('BTN_OK', page);
    expect(page.querySelector('.hint--error')?.textContent).toBe('TAKE_PROFIT_ABOVE');
    await type('takeProfitVal', '300', page);
    await press('BTN_OK', page);
    await vi.waitFor(() => {
      expect(document.querySelector('app-advanced-order-window')).toBeNull();
    });
    expect(buttons.textContent).toContain('TAKE_PROFIT \u2068300.0');
    ticket().entry.onOrderTypeChange(OrderTypes.StopLimit); // leaves without them
    await fixture.whenStable();
    expect(buttons.textContent).toContain('BRACKET_ONLY_FOR');
    expect([buttons.textContent.includes('TAKE_PROFIT'), box()?.checked]).toEqual([false, false]);
  });

  it('waits for a price from where the market stands, until the customer chooses, and warns of one that is there', () => {
    const { entry, orderEntity, steps } = ticket(); // the last price is 250.5
    const { conditions } = entry;
    const compared = (text: string) => {
      entry.change(() => {
        conditions.onConditionValueChange(text);
      });
      steps.validateOrder();
      return [orderEntity.condOrderOpperator, orderEntity.warningMessages];
    };
    conditions.onConditionFieldChange(ConditionalOrderFields.Last);
    expect(compared('240')).toEqual([LessOrEqual, []]);
    expect(compared('260')).toEqual([GreatOrEqual, []]);
    conditions.onConditionOperatorChange(GreatOrEqual);
    expect(compared('240')).toEqual([GreatOrEqual, ['CONDITION_MET']]);
    conditions.onConditionFieldChange(ConditionalOrderFields.None);
    conditions.onConditionFieldChange(ConditionalOrderFields.Bid);
    expect(compared('240')).toEqual([LessOrEqual, []]);
    desk.quote('1010', { bestAskPrice: 0 }); // nobody offers at night
    conditions.onConditionFieldChange(ConditionalOrderFields.Ask);
    expect(compared('240')).toEqual([LessOrEqual, []]);
  });

  it('leaves the order as it was when its window is not closed by OK', async () => {
    const { orderEntity, entry } = ticket();
    const shown = async (kind: AdvancedOrderType) => {
      const buttons = (fixture.nativeElement as HTMLElement).querySelector('app-advanced-order-buttons');
      await press(kind === 'Bracket' ? 'BRACKET_ORD' : 'ADVANCED_ORD', buttons ?? undefined);
      const page = document.querySelector('app-advanced-order-window');
      if (!page) throw new Error('The window is not open');
      entry.change(() => {
        entry.conditions.onConditionFieldChange(ConditionalOrderFields.Bid);
      });
      await type('conditionValue', '260', page);
      return page;
    };
    await press('BTN_CANCEL', await shown('Advance'));
    await vi.waitFor(() => {
      expect(orderEntity).toMatchObject({ condOrderField: ConditionalOrderFields.None, condOrderValue: null });
    });
    await press('BTN_OK', await shown('Advance'));
    await vi.waitFor(() => {
      expect(document.querySelector('app-advanced-order-window')).toBeNull();
    });
    expect(orderEntity).toMatchObject({ condOrderField: ConditionalOrderFields.Bid, condOrderValue: 260 });
  });
});
