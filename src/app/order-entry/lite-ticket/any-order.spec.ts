import { getDebugNode } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import * as fc from 'fast-check';
import { ConsentStatus, Entitlements, HoldingType } from '@protocol/codes/accounts';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { UserState } from '@auth/user-state';
import { LiteOrderTicketComponent } from './lite-order-ticket.component';

const GLF_1010 = { exchange: 'GLF', symbol: '1010' };
const controls = {
  Buy: '.buy',
  Sell: '.sell',
  Quantity: '[id^=OrderTicketOrderByQty_]',
  Value: '[id^=OrderTicketOrderBy_]',
} as const;

/** What he does or what happens, by the name of the method that plays it. */
const does = <Name extends string, Choice>(name: Name, ...choices: readonly Choice[]) =>
  fc.record({ name: fc.constant(name), choice: fc.constantFrom(...choices) });
const action = fc.oneof(
  { weight: 4, arbitrary: does('chooseSide', 'Buy', 'Sell') }, // what he looks at most
  does('enterBy', 'Quantity', 'Value'),
  does('typeSize', 2.5, 600),
  does('typePrice', 240),
  { weight: 3, arbitrary: does('chooseType', OrderTypes.Limit, OrderTypes.Market) },
  does('protect', true, false),
  does('chooseTif', TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL),
  does('choosePortfolio', 'S1', 'S2'),
  does('moveMarket', 245, 262),
  does('tradeElsewhere', 500, 300),
  does('leaveAndComeBack', undefined),
  does('openAnother', undefined),
  does('order', OrderStatus.PENDING_NEW, OrderStatus.REJECTED),
);
type Action = typeof action extends fc.Arbitrary<infer T> ? T : never;

/** Long enough for the ticket to follow the market. */
const wait = () => vi.advanceTimersByTimeAsync(1100);

/**
 * Uses the ticket, and knows without it what must stand there: what he has typed, and else what is proposed. For one more
 * action he needs a method, which acts and notes what it changes.
 */
class Customer {
  private side: 'Buy' | 'Sell' = 'Buy';
  private by: 'Quantity' | 'Value' = 'Quantity';
  private isWayChosen = false;
  /** How he buys and sells next. */
  private readonly habits: Record<'Buy' | 'Sell', 'Quantity' | 'Value'> = { Buy: 'Quantity', Sell: 'Quantity' };
  /** With a value, the quantity is what it was worth when he turned to that. */
  private typed: Partial<Record<'Quantity' | 'Value' | 'Price', number | undefined>> = {};
  private orderType = OrderTypes.Limit;
  private tifType = TifTypes.DAY_ORDER;
  /** He wants his purchase to have a take profit and a stop loss. */
  private isProtected = false;
  private account = 'S2';
  private area = 1;
  private ask = 251;
  private readonly held: Record<string, number> = { S1: 500, S2: 40 };
  private fixture!: ComponentFixture<LiteOrderTicketComponent>;

  constructor(
    private readonly desk: TradingDesk,
    private readonly hasParts: boolean,
  ) {}

  async begin(): Promise<void> {
    this.tradeElsewhere(500);
    this.moveMarket(251);
    await this.open();
  }

  async act({ name, choice }: Action): Promise<void> {
    await (this[name] as (value: typeof choice) => unknown)(choice);
    await wait();
    expect(this.shown()).toEqual(this.expected());
  }

  end(): void {
    this.fixture.destroy();
  }

  /** What he has typed or chosen stays; a sale begins with all that is held. */
  private chooseSide(side: 'Buy' | 'Sell'): void {
    this.find(controls[side]).click();
    if (side !== this.side && !this.isWayChosen) this.by = this.habits[side];
    this.side = side;
  }

  /** By value there are only whole shares where no parts can be had. */
  private enterBy(by: 'Quantity' | 'Value'): void {
    this.find(controls[by]).click();
    const { Quantity, Value } = this.typed;
    if (by === 'Quantity' && Value) this.typed.Quantity = this.quantity;
    if (by === 'Value' && Quantity && !this.hasParts) this.typed.Quantity = Math.floor(Quantity);
    Object.assign(this, { by, isWayChosen: true });
  }

  private typeSize(size: number): void {
    this.type(this.by, size);
    this.typed = { Price: this.typed.Price, [this.by]: size };
    this.isWayChosen = true;
  }

  private chooseType(orderType: OrderTypes): void {
    this.list<OrderTypes>('app-order-kind', 'first').valueChange.emit(orderType);
    this.orderType = orderType;
  }

  /** In another window of the ticket, which has it for purchases alone. */
  private protect(isProtected: boolean): void {
    if (this.side === 'Sell') return;
    const { entry } = this.fixture.componentInstance;
    entry.change(() => {
      entry.conditions.setBracket(isProtected);
      if (isProtected) entry.conditions.onBracketPriceChange('stopLossVal', '200');
    });
    this.isProtected = isProtected;
  }

  private typePrice(price: number): void {
    if (this.orderType === OrderTypes.Market) return;
    this.type('Price', price);
    this.typed.Price = price;
  }

  private chooseTif(tifType: TifTypes): void {
    if (this.isInParts) return;
    this.list<TifTypes>('app-order-kind').valueChange.emit(tifType);
    this.tifType = tifType;
  }

  private choosePortfolio(account: string): void {
    this.list<string>('.ticket__payer').valueChange.emit(account);
    this.account = account;
  }

  private moveMarket(ask: number): void {
    this.ask = ask;
    this.desk.quote('1010', { bestAskPrice: ask, bestBidPrice: ask - 1, bestAskQty: 700, lastTradePrice: ask });
  }

  /** After that S1 holds so many. */
  private tradeElsewhere(held: number): void {
    this.held['S1'] = held;
    const holdingList = Object.entries(this.held).map(([securityAccountNumber, qty]) => {
      return { ...GLF_1010, securityAccountNumber, qty, availableQtyForSell: qty, holdingType: HoldingType.Long };
    });
    const data = { isFullList: 1, securityAccountList: ['S1', 'S2'], holdingList };
    this.desk.surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.Portfolio, data);
  }

  private async leaveAndComeBack(): Promise<void> {
    this.fixture.destroy();
    await this.open();
  }

  private async openAnother(): Promise<void> {
    this.fixture.destroy();
    this.area += 1;
    Object.assign(this, { side: 'Buy', account: 'S2' });
    this.forget();
    await this.open();
  }

  /** What he has read leaves, whatever the market does meanwhile. */
  private async order(orderStatus: OrderStatus): Promise<void> {
    const { account: securityAccountNumber, desk, isForAmount, orderType, quantity: orderQuantity } = this;
    const isSellable = this.side === 'Buy' || orderQuantity <= (this.held[this.account] ?? 0);
    const isPossible = orderQuantity > 0 && isSellable && (this.hasParts || Number.isInteger(orderQuantity));
    this.find('[type=submit]').click();
    await wait();
    expect(!this.element.querySelector('.hint--error')).toBe(isPossible);
    if (!isPossible) return;
    this.habits[this.side] = this.by;
    const { isProtected, price, tifType } = this.expected();
    const stopLossVal = isProtected ? 200 : null;
    const amount = isForAmount ? { byOrderQuantity: false, orderVal: this.typed.Value } : { byOrderQuantity: true };
    desk.answer(desk.requests(TradeRequests.OrderCommision).at(-1), { commission: 1 });
    this.moveMarket(this.ask + 1);
    await wait();
    this.find('app-last-step .actions button:last-child').click();
    await wait();
    const sent = desk.requests(TradeRequests.OrderSubmit);
    const order = { side: OrderSides[this.side], orderType, orderQuantity, securityAccountNumber, tifType };
    const terms = { orderPrice: price || '--', stopLossVal, isFractionalTrading: this.isInParts };
    expect(sent.at(-1)?.value).toMatchObject({ ...order, ...terms, ...(this.isInParts && amount) });
    desk.reportOrder({ ...GLF_1010, ...order, orderStatus }, `order-${sent.length}`);
    if (orderStatus !== OrderStatus.REJECTED) this.forget();
  }

  /** The next order is another one. */
  private forget(): void {
    this.typed = {};
    const kind = { orderType: OrderTypes.Limit, tifType: TifTypes.DAY_ORDER, isProtected: false };
    Object.assign(this, kind, { by: this.habits[this.side], isWayChosen: false });
  }

  private get isForAmount(): boolean {
    return this.by === 'Value' && !!this.typed.Value;
  }

  /** They are ordered for the day. */
  private get isInParts(): boolean {
    return this.hasParts && (this.isForAmount || !Number.isInteger(this.quantity));
  }

  private get price(): number {
    const typed = this.orderType === OrderTypes.Market ? undefined : this.typed.Price;
    return typed ?? (this.side === 'Buy' ? this.ask : this.ask - 1);
  }

  private get quantity(): number {
    const { Quantity, Value } = this.typed;
    const most = this.hasParts ? 10_000 : 1;
    if (Value && this.isForAmount) return Math.floor((Value * most) / this.price) / most;
    return Quantity ?? (this.side === 'Buy' ? 700 : (this.held[this.account] ?? 0));
  }

  private expected() {
    const { account, by, orderType, quantity, side, typed } = this;
    const size = by === 'Quantity' ? quantity : (typed.Value ?? quantity * this.price);
    const price = orderType === OrderTypes.Market ? 0 : this.price;
    const tifType = this.isInParts ? TifTypes.DAY_ORDER : this.tifType;
    const isProtected = this.isProtected && side === 'Buy';
    return { side, by, account, orderType, tifType, isProtected, price, size };
  }

  private shown() {
    const isPressed = (name: keyof typeof controls) => this.find(controls[name]).ariaPressed === 'true';
    const by = isPressed('Quantity') ? 'Quantity' : 'Value';
    const [size, price] = [by, 'Price'].map(name => Number(this.field(name).value) || 0);
    const { entry, orderEntity } = this.fixture.componentInstance;
    const account = orderEntity.securityAccountNumber;
    const isProtected = entry.conditions.advancedOrderType === 'Bracket';
    const orderType = this.list<OrderTypes>('app-order-kind', 'first').value();
    const tifType = this.list<TifTypes>('app-order-kind').value();
    const side = isPressed('Buy') ? 'Buy' : 'Sell';
    return { side, by, account, orderType, tifType, isProtected, price, size };
  }

  private get element(): HTMLElement {
    return this.fixture.nativeElement as HTMLElement;
  }

  private async open(): Promise<void> {
    this.fixture = TestBed.createComponent(LiteOrderTicketComponent);
    this.fixture.componentRef.setInput('widgetId', 'liteOrderTicket');
    this.fixture.componentRef.setInput('outletId', `area${this.area}`);
    await wait();
  }

  private find(selector: string): HTMLElement {
    const found = this.element.querySelector<HTMLElement>(selector);
    if (!found) throw new Error(`There is no ${selector}`);
    return found;
  }

  private list<Value>(place: string, which = 'last'): SelectFieldComponent<Value> {
    const node = getDebugNode(this.find(`${place} app-select-field:${which}-of-type`));
    return node?.componentInstance as SelectFieldComponent<Value>;
  }

  private field(name: string): HTMLInputElement {
    return this.find(`input[id^=liteOrderTicket${name}]`) as HTMLInputElement;
  }

  private type(name: string, value: number): void {
    this.field(name).value = String(value);
    this.field(name).dispatchEvent(new Event('input'));
  }
}

async function play(hasParts: boolean, actions: readonly Action[]): Promise<void> {
  OrderEntityRegistry.clear();
  TestBed.resetTestingModule();
  const desk = new TradingDesk();
  desk.list('1010', { currency: 'USD' });
  TestBed.inject(PortfolioDataStore);
  const users = TestBed.inject(TradeUserDataStore);
  users.fractionalAgreementStatus = ConsentStatus.AgreedWithDontShowAgain;
  users.userEntity.entitlementArray = [Entitlements.BRACKET_ORDERS];
  const fractional = [{ securityAccountNumber: '*', enabled: hasParts, message: '' }];
  TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ fractional });
  const customer = new Customer(desk, hasParts);
  await customer.begin();
  try {
    for (const each of actions) await customer.act(each);
  } finally {
    customer.end();
    await TestBed.inject(SessionEndService).endSession();
    vi.clearAllTimers();
  }
}

describe('A ticket, whatever its customer does', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: Date.parse('2027-01-04T10:00') });
    UserState.getInstance().enableFaceLift = true;
  });

  afterEach(() => {
    vi.useRealTimers();
    UserState.getInstance().enableFaceLift = false;
  });

  it('keeps what he has typed, proposes the rest, and sends what he has read', async () => {
    const days = fc.asyncProperty(fc.boolean(), fc.array(action, { minLength: 12, maxLength: 24, size: 'max' }), play);
    await fc.assert(days, { numRuns: 20, seed: 16 });
  });
});
