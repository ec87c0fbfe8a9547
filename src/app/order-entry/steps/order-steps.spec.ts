import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ConsentStatus } from '@protocol/codes/accounts';
import { OrderSides, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { TradeRequests } from '@protocol/trade/requests';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OrderConsentDisplayComponent } from './order-consent-display.component';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { AdvOrderConfirmationComponent } from './adv-order-confirmation.component';
import { OrderStepsComponent } from './order-steps.component';

const ORDER = {
  exchangeCode: 'GLF',
  symbolCode: '1010',
  side: OrderSides.Buy,
  orderType: OrderTypes.Limit,
  orderQuantity: 1000,
  orderPrice: 250,
  orderVal: 250,
  decimalPlaces: 3,
  commission: 1,
  securityAccountNumber: 'S1',
  orderTicketType: 'liteOrderTicket~area1',
  step: 'confirmation',
} as const;

describe('The steps of an order', () => {
  let desk: TradingDesk;
  let order: OrderTicketEntity;

  beforeEach(() => {
    OrderEntityRegistry.clear();
    desk = new TradingDesk();
    desk.list('1010');
    order = new OrderTicketEntity(ORDER);
    OrderEntityRegistry.getInstance('liteOrderTicket~area2').orderQuantity = 77; // another ticket asks in between
  });

  const textOf = (fixture: ComponentFixture<unknown>) => (fixture.nativeElement as HTMLElement).textContent;
  const button = (fixture: ComponentFixture<unknown>) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLButtonElement>('.actions button')].at(-1);

  it('show and send the order that they were given, and give the ticket back', async () => {
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    expect(textOf(fixture)).toContain('1,000');
    expect(textOf(fixture)).toContain('250.000');
    button(fixture)?.click();
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
    expect(desk.requests(TradeRequests.OrderSubmit)[0]?.value).toMatchObject({ orderQuantity: 1000, orderPrice: 250 });
    await fixture.whenStable();
    expect(button(fixture)?.ariaDisabled).toBe('true'); // it keeps the focus
    desk.reportOrder({ exchange: 'GLF', symbol: '1010', orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await vi.waitFor(() => {
      expect(order).toMatchObject({ orderQuantity: 0, isOrderSubmitted: false });
    });
  });

  it.each([
    ['a sale above the market', OrderSides.Sell, 255, true],
    ['a sale below it', OrderSides.Sell, 245, false],
    ['a purchase below the market', OrderSides.Buy, 245, true],
    ['a purchase above it', OrderSides.Buy, 255, false],
  ])('say of a stop whether it would trade at once: %s', async (_, side, stopPrice, isReached) => {
    desk.quote('1010'); // last traded at 250.5
    Object.assign(order, { side, stopPrice, orderType: OrderTypes.Stop });
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    expect(textOf(fixture).includes('STOP_PRICE_REACHED')).toBe(isReached);
  });

  it.each([
    ['a sale above its stop price', OrderSides.Sell, 246, true],
    ['a sale at it', OrderSides.Sell, 245, false],
    ['a purchase below its stop price', OrderSides.Buy, 254, true],
    ['a purchase above it', OrderSides.Buy, 256, false],
  ])('say of a stop limit whether the market passes it first: %s', async (_, side, orderPrice, isPassed) => {
    desk.quote('1010'); // last traded at 250.5
    const stopPrice = side === OrderSides.Buy ? 255 : 245;
    Object.assign(order, { side, orderPrice, stopPrice, orderType: OrderTypes.StopLimit });
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    expect(textOf(fixture).includes('STOP_LIMIT_PASSED')).toBe(isPassed);
  });

  it.each([
    ['a put', 'ACME\\30N15\\100', OrderSides.ShortSell, ['20,000.00 USD', 'DUTY_TO_BUY']],
    ['a call', 'ACME\\30B15\\100', OrderSides.ShortSell, ['200 SHARES ACME', 'DUTY_TO_DELIVER']],
    ['a share', 'ACME', OrderSides.ShortSell, ['DUTY_TO_BUY_BACK']],
    ['a share that is held', 'ACME', OrderSides.Sell, []],
  ])('say what who sells %s takes on', async (_, symbolCode, side, expected) => {
    const lotSize = symbolCode === 'ACME' ? 1 : 100;
    desk.list(symbolCode, { lotSize, strikePrice: 100, underlingStock: 'ACME', underlyingExchange: 'NSDQ' }, 'OPRA');
    Object.assign(order, { exchangeCode: 'OPRA', symbolCode, side, orderQuantity: 2 });
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    expect(textOf(fixture).match(/20,000.00 USD|200 SHARES ACME|DUTY_[A-Z_]+/g) ?? []).toEqual(expected);
  });

  it('take no second half of a double click or tap for an answer, nor a key that is still held', async () => {
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    for (const key of ['Enter', ' ']) {
      const held = new KeyboardEvent('keydown', { key, repeat: true, cancelable: true });
      expect(button(fixture)?.dispatchEvent(held)).toBe(false);
    }
    const press = (pointerType: string, detail: number) => {
      button(fixture)?.dispatchEvent(new PointerEvent('pointerdown', { pointerType }));
      button(fixture)?.dispatchEvent(new MouseEvent('click', { detail }));
    };
    press('mouse', 2);
    press('touch', 1);
    expect(fixture.componentInstance.lastStep.isSending()).toBe(false);
    press('mouse', 1);
    expect(fixture.componentInstance.lastStep.isSending()).toBe(true);
  });

  it('wait for the charges, and go without them only when the customer says so', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    order.commission = undefined;
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    const isWaiting = () => button(fixture)?.getAttribute('aria-disabled') === 'true';
    const agreement = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('mat-checkbox input');
    button(fixture)?.click();
    expect([isWaiting(), agreement(), order.step]).toEqual([true, null, 'confirmation']);
    vi.advanceTimersByTime(5000);
    vi.useRealTimers();
    await fixture.whenStable();
    expect([isWaiting(), textOf(fixture)]).toEqual([true, expect.stringContaining('CHARGES_UNKNOWN')]);
    agreement()?.click();
    await fixture.whenStable();
    expect(isWaiting()).toBe(false);
    order.commission = 0; // a late answer
    await fixture.whenStable();
    expect([isWaiting(), agreement()]).toEqual([false, null]);
  });

  it('send nothing with a wrong trading password, and keep the order', async () => {
    const users = TestBed.inject(TradeUserDataStore);
    users.userEntity.level2AuthType = Level2AuthMode.ALWAYS;
    vi.spyOn(TestBed.inject(CommonHelperService), 'hashPasswordWithWorker').mockResolvedValue('hash');
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    button(fixture)?.click();
    expect(desk.messages).toEqual(['PASSWORD_FIELD_EMPTY']);
    fixture.componentInstance.lastStep.password.form.setValue({ password: 'wrong' });
    button(fixture)?.click();
    await vi.waitFor(() => {
      expect(desk.sent.map(({ type }) => type)).toContain(TradeRequests.VerifyTradingPassword);
    });
    desk.answer(desk.requests(TradeRequests.VerifyTradingPassword)[0], { level2AuthStatus: 0 });
    await vi.waitFor(() => {
      expect(desk.messages.at(-1)).toBe('INVALID_TRADING_PASSWORD');
    });
    expect(desk.requests(TradeRequests.OrderSubmit)).toEqual([]);
    expect(order.orderQuantity).toBe(1000);
  });

  it('ask for the trading password again when the order was refused for it', async () => {
    const { userEntity } = TestBed.inject(TradeUserDataStore);
    Object.assign(userEntity, { level2AuthType: Level2AuthMode.ONCE, tradingPasswordValidated: true });
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    const { password } = fixture.componentInstance.lastStep;
    expect(password.isTyped).toBe(false);
    button(fixture)?.click();
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
    desk.reportOrder({ exchange: 'GLF', symbol: '1010', orderStatus: OrderStatus.REJECTED }, 'order-1', 14);
    expect(password.isTyped).toBe(true);
  });

  it('let the customer go on when the trading password cannot be hashed', async () => {
    TestBed.inject(TradeUserDataStore).userEntity.level2AuthType = Level2AuthMode.ALWAYS;
    vi.spyOn(TestBed.inject(CommonHelperService), 'hashPasswordWithWorker').mockRejectedValue(new Error('no salt'));
    const fixture = await desk.open(AdvOrderConfirmationComponent, { orderEntity: order });
    fixture.componentInstance.lastStep.password.form.setValue({ password: 'right' });
    button(fixture)?.click();
    await vi.waitFor(() => {
      expect(desk.messages).toEqual(['TRADING_PASSWORD_NOT_CHECKED']);
    });
    await vi.waitFor(() => {
      expect(fixture.componentInstance.lastStep.isSending()).toBe(false);
    });
  });

  it.each([true, false])('let Enter go on from a notice, but agree to no text (beside: %s)', async isBeside => {
    desk.publishedFile = new Response('{"data":"Risky"}');
    order.step = 'disclaimer';
    const fixture = await desk.open(OrderStepsComponent, { order, steps: {}, isBeside });
    const focused = () => document.activeElement?.textContent.trim();
    expect(focused()).toBe('PROCEED');
    order.step = 'consent';
    await fixture.whenStable();
    expect(focused()).toBe('Risky');
  });

  it('take no consent to a text that nobody could read', async () => {
    desk.publishedFile = new Response(null, { status: 404 });
    const fixture = await desk.open(OrderConsentDisplayComponent, { orderEntity: order });
    expect(textOf(fixture)).toContain('CONSENT_NOT_LOADED');
    fixture.componentInstance.onSubmitClick();
    expect([button(fixture)?.disabled, order.consentEnabled]).toEqual([true, false]);
    desk.publishedFile = new Response('{"data":"<b>Risky</b>"}');
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('app-data-state button')?.click();
    await fixture.whenStable();
    order.commission = 1; // charges that come meanwhile don't fetch the text anew
    await fixture.whenStable();
    expect(textOf(fixture)).toContain('Risky');
    button(fixture)?.click();
    expect(order.consentEnabled).toBe(true);
  });

  it.each(['Parts of shares', ''])('record the agreement to parts of a share, with the text "%s"', async text => {
    TestBed.inject(TradeUserDataStore).fractionalConfirmationMessage = text;
    Object.assign(order, { isFractionalTrading: true });
    const fixture = await desk.open(OrderConsentDisplayComponent, { orderEntity: order });
    button(fixture)?.click();
    const [request] = desk.requests(TradeRequests.FractionalTradingAgreement);
    expect(request?.value).toEqual({ fractionalAgreementStatus: ConsentStatus.Agreed });
  });
});
