import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderCategory, OrderGroup, OrderSides, OrderStatus } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes as Message } from '@protocol/trade/message-types';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { ConnectionStatus } from '@app/constants/connections';
import { internalError } from '@app/core/trade/order-submission';
import { TradeRequestPopulater } from '@app/core/trade/request-populater/trade-request-populater';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { CancelOrderComponent } from './cancel-order.component';

const { FILLED, PENDING_CANCEL, PENDING_NEW, QUEUED, REJECTED } = OrderStatus;
const { FIXED_INCOME, FUND_ORDER, INVESTMENT_STRATEGY, NORMAL, OPTION_ORDER, US_Treasury } = OrderCategory;
const straddle = { optionStrategy: OptionStrategyType.LongStraddle, orderGroup: OrderGroup.Strategy };

describe('CancelOrderComponent', () => {
  const close = vi.fn();
  const dialogData: { order?: ReportedOrderEntity } = {};
  let desk: TradingDesk;
  let orders: OrderListDataStore;
  let fixture: ComponentFixture<CancelOrderComponent>;

  const report = (values: Partial<OrderRecord>) => {
    const place = { clientOrderId: '17', exchange: 'GLF', symbol: '1010', securityAccountNumber: 'S1' };
    const orderDetail = { ...place, side: OrderSides.Buy, orderStatus: QUEUED, orderCategory: NORMAL, ...values };
    desk.surroundings.answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, { orderDetail });
  };
  const text = () => (fixture.nativeElement as HTMLElement).textContent;
  const cancelButton = () => (fixture.nativeElement as HTMLElement).querySelectorAll('button')[1];
  const sent = () => [TradeRequests.OrderSubmit, TradeRequests.OptionOrderSubmit].flatMap(type => desk.requests(type));

  async function open(values: Partial<OrderRecord> = {}): Promise<void> {
    report(values);
    dialogData.order = orders.getOrderDetail(values.clientOrderId ?? '17');
    fixture = await desk.open(CancelOrderComponent);
  }

  beforeEach(() => {
    close.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close } },
        { provide: MAT_DIALOG_DATA, useValue: dialogData },
      ],
    });
    desk = new TradingDesk();
    orders = TestBed.inject(OrderListDataStore);
    const cancellable = [QUEUED, OrderStatus.PARTIALLY_FILLED].join();
    TestBed.inject(TradeUserDataStore).exchangeConfigMap = new Map([
      ['GLF', new Map([[TradingRuleTypes.Cancel, cancellable]])],
    ]);
  });

  it.each([
    ['an order for shares', {}, Message.CancelOrder],
    [
      'an option',
      { orderCategory: OPTION_ORDER, optionStrategy: OptionStrategyType.LongCall },
      Message.CancelOptionsOrder,
    ],
    ['a straddle', { orderCategory: OPTION_ORDER, clientOrderId: 'O7', ...straddle }, Message.CancelOptionOrder],
    ['a fund', { orderCategory: FUND_ORDER, orderStatus: PENDING_NEW }, Message.CancelFundOrder],
    ['a managed strategy', { orderCategory: INVESTMENT_STRATEGY }, Message.CancelConditionalOrder],
    ['a bond', { orderCategory: FIXED_INCOME }, Message.CancelFixedIncomeOrder],
    ['a treasury bill', { orderCategory: US_Treasury }, Message.CancelTreasuryBillOrder],
  ])('cancels %s by the message of its kind', async (_, values, messageType) => {
    await open(values);
    cancelButton()?.click();
    await vi.waitFor(() => {
      expect(sent()).toHaveLength(1);
    });
    const [request] = sent();
    const populater = TestBed.inject(TradeRequestPopulater);
    const isOption = request?.type === TradeRequests.OptionOrderSubmit;
    const order = request?.value ?? {};
    const message = isOption ? populater.populateOptionOrder({}, order) : populater.populateOrder({}, order);
    const orgClientOrderId = 'clientOrderId' in values ? values.clientOrderId : '17';
    expect(message).toMatchObject({ messageType, orgClientOrderId, portfolioID: 'S1' });
  });

  it('stays with the reason when nothing has left, and can be tried again', async () => {
    await open();
    for (const times of [1, 2]) {
      cancelButton()?.click();
      await vi.waitFor(() => {
        expect(sent()).toHaveLength(times);
      });
      desk.orderStatuses.next(internalError('GLF', '1010', `order-${times}`, `Too busy ${times}`));
      await vi.waitFor(() => {
        expect(text()).toContain(`CANCELLATION_NOT_SENT Too busy ${times}`);
      });
    }
    expect(close).not.toHaveBeenCalled();
  });

  it('no longer says that there is no line once it is back', async () => {
    await open();
    desk.line.set({ status: ConnectionStatus.Disconnected, isSilent: false });
    cancelButton()?.click();
    await vi.waitFor(() => {
      expect(sent()).toHaveLength(1);
    });
    desk.orderStatuses.next(internalError('GLF', '1010', 'order-1', 'No line'));
    await vi.waitFor(() => {
      expect(text()).toContain('No line');
    });
    desk.line.set({ status: ConnectionStatus.Connected, isSilent: false });
    await fixture.whenStable();
    expect(text()).not.toContain('No line');
  });

  it('says what became of an order that is filled meanwhile, and sends nothing then', async () => {
    desk.list('1010', { shortDesc: 'Sample Bank' });
    await open({ orderQuantity: 1000 });
    expect(text()).toMatch(/Sample Bank \(.1010 · GLF.\)/);
    expect(cancelButton()?.disabled).toBe(false);
    report({ orderQuantity: 1000, filledQty: 1000, orderStatus: FILLED });
    await vi.waitFor(() => {
      expect(text()).toContain('CANNOT_CANCEL_ORDER');
    });
    expect(cancelButton()?.disabled).toBe(true);
  });

  it.each([
    ['accepted', { orderStatus: PENDING_CANCEL }, 'received'],
    ['refused', { orderStatus: REJECTED, clientOrderId: '18', orgClientOrderId: '17' }, 'CREATE_ORDER_REJECTED'],
  ])('closes when the cancellation was %s, and leaves the order as the list has it', async (_, answer, message) => {
    await open();
    cancelButton()?.click();
    await vi.waitFor(() => {
      expect(sent()).toHaveLength(1);
    });
    expect(close).not.toHaveBeenCalled();
    desk.reportOrder({ exchange: 'GLF', symbol: '1010', clientOrderId: '17', ...answer }, 'order-1');
    await vi.waitFor(() => {
      expect(close).toHaveBeenCalledOnce();
    });
    // The list may tell of the cancellation before the window has closed.
    report({ orderStatus: message === 'received' ? OrderStatus.CANCELLED : QUEUED });
    await fixture.whenStable();
    expect(text()).not.toContain('CANNOT_CANCEL_ORDER');
    expect(desk.messages.join()).toContain(message);
    expect(dialogData.order).toMatchObject({ clientOrderId: '17', isCancelOrder: false });
  });
});
