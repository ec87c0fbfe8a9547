/*
 * Drives the ticket through its page, from the typed amount to the request that is built for the
 * brokerage. TradingDesk opens the ticket, collects its requests and reports the answers. The
 * helpers build on one another: send uses confirm, which uses press, and these wait for the
 * fixture to settle. The order for the dialog lives in one shared object, so a case has to set it
 * before opening. What is held matters just as much: units reported before opening turn a purchase
 * into a top-up, while units reported after typing do not.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { EMPTY } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes as Message } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { OrderTicketCommunicationType, OrderTicketMode } from '@app/constants/order-tickets';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { TradeRequestPopulater } from '@app/core/trade/request-populater/trade-request-populater';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { holdingRecord } from '@app/stores/trading/portfolio/testing';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { FundOrderTicketComponent } from './fund-order-ticket.component';

// One rectangle is enough for code that takes an element without any for hidden, as the focus
// helpers of the Angular CDK do.
Object.assign(Element.prototype, { getClientRects: () => [{}] }); // nothing is laid out here

/** Whoever opened the ticket has asked about the risk. */
const FUND = { exchangeCode: 'CFSFUNDS', symbolCode: 'F1', isFundOrder: true, storeNarration: '3|2|yes' };
const { Buy, Sell } = OrderSides;

describe('FundOrderTicketComponent', () => {
  const close = vi.fn();
  // Gives undefined until a case sets an answer, and the ticket takes that as a refusal.
  const mayBuy = vi.fn();
  // Provided by reference, so replacing its order is enough to change what the next ticket is
  // opened with.
  const dialogData: { order?: object } = {};
  let desk: TradingDesk;
  let fixture: ComponentFixture<FundOrderTicketComponent>;

  const all = <T extends Element = HTMLElement>(selector: string) => [
    ...(fixture.nativeElement as HTMLElement).querySelectorAll<T>(selector),
  ];
  // Looks the field up anew at each call, since the form can be drawn again between two steps.
  const field = () => all<HTMLInputElement>('input[appInput]')[0];

  /** Portfolio F2 pays in the fund's currency, F1 holds units of it. */
  function hold(values: object): void {
    // The values of the case come last and win. The market price stays 1200 whatever quantity is
    // passed, unless a case replaces it.
    const holdingList = [holdingRecord('F1', 'CFSFUNDS~F1', { investmentID: 'I1', mktPrice: 1200, ...values })];
    const data = { isFullList: 1, securityAccountList: ['F1', 'F2'], holdingList };
    desk.surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.Portfolio, data);
  }

  async function open(order: object): Promise<FundOrderTicketComponent> {
    // A key that is passed as undefined still replaces the one in FUND, which is how a case takes
    // away the answer about the risk.
    dialogData.order = { ...FUND, ...order };
    fixture = await desk.open(FundOrderTicketComponent);
    return fixture.componentInstance;
  }

  async function type(text: string): Promise<void> {
    const input = field();
    if (!input) throw new Error('The ticket has no field');
    input.value = text;
    // Setting the value by code fires no event, so the ticket would not notice the text without
    // this one.
    input.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function press(selector: string, index = 0): Promise<void> {
    // Presses nothing when the selector finds nothing, so the outcome has to be checked by the
    // case.
    all(selector)[index]?.click();
    await fixture.whenStable();
  }

  /** The charges are known by then. */
  async function confirm(): Promise<void> {
    await press('button[type=submit]');
    // Set by hand in place of an answer from the brokerage; until then the totals read '--'.
    fixture.componentInstance.orderEntity.commission = 1;
    await fixture.whenStable();
    // The second button sends the order; the first leads back to the form.
    await press('app-fund-order-confirmation .actions button', 1);
  }

  /** What leaves for the brokerage. */
  async function send(): Promise<object | undefined> {
    await confirm();
    await vi.waitFor(() => {
      // Waits for exactly one request, so send fits only the first order of a case. A case that
      // orders twice uses confirm for the second.
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
    const [request] = desk.requests(TradeRequests.OrderSubmit);
    // Turns the collected request into its final fields, such as messageType and portfolioID,
    // which are what the cases compare.
    return TestBed.inject(TradeRequestPopulater).populateOrder({}, request?.value ?? {});
  }

  beforeEach(() => {
    close.mockClear();
    // Reset and not just cleared, because an answer set by one case would otherwise still be given
    // in the next.
    mayBuy.mockReset();
    // The registry is not provided by TestBed, so entities would carry over from one case to the
    // next.
    OrderEntityRegistry.clear();
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close, keydownEvents: () => EMPTY } },
        { provide: MAT_DIALOG_DATA, useValue: dialogData },
        { provide: ProductPurchases, useValue: { mayBuy } },
      ],
    });
    // Made after the providers are set, because TestBed accepts no further configuration once
    // something has been injected.
    desk = new TradingDesk();
    desk.list('F1', { assetClass: AssetClassTypes.MutualFund }, 'CFSFUNDS');
    // The two portfolios differ only in number and currency, so the currency decides between them
    // where nothing is held.
    const shared = { accountCategory: AccountCategory.INVESTMENT, isTradeEnabled: 1 };
    TestBed.inject(TradeUserDataStore).userEntity.portfolioList = [
      { ...shared, securityAccountNumber: 'F1', cashAccountCurrency: 'KWD' },
      { ...shared, securityAccountNumber: 'F2', cashAccountCurrency: 'USD' },
    ];
    TestBed.inject(WealthPortfolioDataStore); // listens from now on
  });

  it('subscribes from the portfolio that pays in the currency of the fund', async () => {
    await open({ side: Buy });
    // The separator is dropped on the way, and 1500.5 is sent.
    await type('1,500.5');
    const order = { messageType: Message.NewFundOrder, portfolioID: 'F2', investmentAmount: 1500.5, currency: 'USD' };
    expect(await send()).toMatchObject(order);
  });

  it('begins the next order for the portfolio that was chosen for the last one', async () => {
    dialogData.order = { ...FUND, side: Buy };
    // Opens without the helper, because the ticket needs an outlet here: the message below has to
    // name the same 'area1' to reach it.
    fixture = await desk.open(FundOrderTicketComponent, { isOneStopTrading: true, outletId: 'area1' });
    const { orderEntity } = fixture.componentInstance;
    // Chosen against the default, which would be F2 for its currency. Had the portfolio not been
    // kept, F2 would come back at the end.
    orderEntity.securityAccountNumber = 'F1';
    await type('200');
    await press('button[type=submit]');
    orderEntity.clearEntity(); // it has left
    const { OrderSubmit: submitted } = OrderTicketCommunicationType;
    const message = { type: submitted, invokedOutletId: 'area1', exgSym: ['CFSFUNDS', 'F1'] as const };
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, message);
    expect(orderEntity.securityAccountNumber).toBe('F1');
  });

  it('tops up what another portfolio holds there', async () => {
    // Has to come before opening. The holding in F1 then outweighs the matching currency of F2.
    hold({ qty: 10 });
    await open({ side: Buy });
    await type('200');
    expect(await send()).toMatchObject({ messageType: Message.TopUpFundOrder, portfolioID: 'F1', investmentId: 'I1' });
  });

  it('tells before an order leaves what its account pays in other money, once the rate and the charges are known', async () => {
    TestBed.inject(AccountSummaryDataStore).updateAccountSummaryList([
      { securityAccountNumber: 'F1', cashAccountNumber: 'C1', currency: 'KWD', buyingPower: 500 },
    ]);
    hold({ qty: 10 });
    await open({ side: Buy });
    await type('200');
    await press('button[type=submit]');
    // White space is removed so that names and values of neighbouring rows can be compared as one
    // text.
    const text = () => all('app-fund-order-confirmation')[0]?.textContent.replace(/\s+/g, '') ?? '';
    expect(text()).not.toContain('KWD');
    const exchangeRateList = [{ buyCurrency: 'USD', targetCurrency: 'KWD', buyRate: 0.3, sellRate: 0.31 }];
    TestBed.inject(ExchangeRateDataStore).updateStore({ data: { exchangeRateList } });
    await fixture.whenStable();
    // The rate alone brings the second total into view, but without the charges neither total has
    // a figure yet.
    expect(text()).toContain('TOTAL(USD)--TOTAL(KWD)--');
    fixture.componentInstance.orderEntity.commission = 1;
    await fixture.whenStable();
    // The amount of 200 and the charge of 1 make 201.00. Times the sell rate of 0.31 that is
    // 62.310; the buy rate of 0.3 would give 60.300.
    expect(text()).toContain('TOTAL(USD)201.00TOTAL(KWD)≈62.310');
  });

  it.each([
    [OrderTicketMode.invokeFromStore, 'BUY', false, Message.NewInvestmentOrder],
    [OrderTicketMode.invokeFromWealthPortfolioOrderMode, 'TOP_UP', true, Message.TopUpInvestmentOrder],
  ])('says of a strategy that he holds what leaves: mode %s is %s', async (mode, command, isOfHeld, messageType) => {
    // The same holding is there in both runs, so the mode alone decides whether the strategy is
    // bought anew or topped up.
    hold({ qty: 10 });
    await open({ side: Buy, isFundOrder: false, isInvestmentStrategyOrder: true, orderOperationModes: mode });
    const text = all('form')[0]?.textContent ?? '';
    expect([all('button[type=submit]')[0]?.textContent, text.includes('I1')]).toEqual([
      expect.stringContaining(command),
      isOfHeld,
    ]);
    await type('200');
    expect(await send()).toMatchObject({ messageType });
  });

  it('follows the symbol that is chosen beside it, and leaves alone what it was opened for', async () => {
    desk.list('F2', { assetClass: AssetClassTypes.MutualFund }, 'CFSFUNDS');
    desk.list('S1', { assetClass: AssetClassTypes.Equity }, 'CFSFUNDS');
    const choose = (ticket: FundOrderTicketComponent) => {
      // Three changes in a row: the fund itself, another fund, and an equity that this ticket
      // can't order.
      for (const symbol of ['F1', 'F2', 'S1']) ticket.changeSymbol(['CFSFUNDS', symbol]);
      return ticket.orderEntity.symbolCode;
    };
    // Opened with an order of its own, the ticket ignores all three.
    expect(choose(await open({}))).toBe('F1');
    dialogData.order = undefined;
    fixture = await desk.open(FundOrderTicketComponent);
    // Without an order it moves on to F2 and stays there, because the equity is turned down.
    expect(choose(fixture.componentInstance)).toBe('F2');
  });

  it('moves to no other portfolio once something is typed, whatever is bought meanwhile', async () => {
    await open({ side: Buy });
    await type('200');
    // The same holding that makes a top-up when it is known at opening comes too late here, after
    // the amount was typed.
    hold({ qty: 10 });
    expect(await send()).toMatchObject({ messageType: Message.NewFundOrder, portfolioID: 'F2' });
  });

  it('asks about the risk itself when nobody has, and goes on only with what the customer accepts', async () => {
    await open({ side: Buy, storeNarration: undefined });
    await type('200');
    await press('button[type=submit]');
    // The question was put once, and without an acceptance the ticket remains in its form.
    expect([mayBuy.mock.calls.length, fixture.componentInstance.orderEntity.step]).toEqual([1, 'form']);
    // The second submit asks again. What the answer carries ends up in the order, as the narration
    // in the request shows.
    mayBuy.mockResolvedValue({ warningMode: true, storeNarration: '1|5|yes' });
    expect(await send()).toMatchObject({ messageType: Message.NewFundOrder, storeNarration: '1|5|yes' });
  });

  it('gives back all units again when only a part was wanted before, which comes back with its mark', async () => {
    hold({ qty: 100, sellPendingUnits: 30 });
    await open({ side: Sell });
    // Of 100 units 30 are already being sold, so 70 are left. The field is locked while everything
    // is given back.
    expect([field()?.value, field()?.disabled]).toEqual(['70', true]);
    const mark = async () => {
      await press('mat-checkbox input');
      return field()?.value;
    };
    // The first press asks for a part and empties the field. After 12.5 is typed, the next press
    // shows all 70 again, and one more brings the 12.5 back.
    expect(await mark()).toBe('');
    await type('12.5');
    expect([await mark(), await mark()]).toEqual(['70', '12.5']);
    await type('');
    // An emptied part is no obstacle to going back to the whole, so the order leaves with 70 and
    // without the partial mark.
    expect([field()?.value, await mark()]).toEqual(['', '70']);
    const order = { messageType: Message.RedeemFundOrder, orderQuantity: 70, isPartialRedeem: false };
    expect(await send()).toMatchObject(order);
  });

  it('leads back from the last step to the part that is sold, so that what is typed next changes it', async () => {
    hold({ qty: 100 });
    await open({ side: Sell });
    await press('mat-checkbox input');
    await type('12');
    await press('button[type=submit]');
    await press('app-fund-order-confirmation .actions button', 0);
    // Both matter: the part is still there, and the field has the focus for the next key.
    expect([field()?.value, field()?.matches(':focus')]).toEqual(['12', true]);
  });

  it('goes on showing what is sold when the order has taken the units before its answer comes', async () => {
    hold({ qty: 100 });
    await open({ side: Sell });
    await send();
    const shown = () => all('app-fund-order-confirmation dl')[0]?.textContent;
    const read = shown();
    expect(read).toContain('1,200');
    // Now all 100 units are pending, so nothing is available any more, while the order still waits
    // for its answer.
    hold({ qty: 100, sellPendingUnits: 100 });
    // Lets a frame pass, so that an update put off until then would show; the comparison could
    // otherwise succeed too early.
    await new Promise(requestAnimationFrame);
    await fixture.whenStable();
    expect(shown()).toBe(read);
  });

  it('redeems nothing where nothing is held', async () => {
    await open({ side: Sell });
    // No holding was reported in this case, so there is nothing that could be given back.
    expect(all<HTMLButtonElement>('button[type=submit]')[0]?.disabled).toBe(true);
  });

  it('says in its last step no longer what was wrong before', async () => {
    const said: SnackBarMessage[] = [];
    desk.bus.listen(NotificationTypes.SnackBar, message => {
      if (message) said.push(message);
    });
    await open({ side: Buy });
    // Submitted with an empty field, which brings the message that the next submit has to take
    // away.
    await press('button[type=submit]');
    expect(said.at(-1)).toMatchObject({ panelClass: 'snack-fail', isSpokenByField: true });
    await type('100');
    await press('button[type=submit]');
    // The last message has an empty list: it clears what was said and adds nothing.
    expect(said.at(-1)?.data).toEqual([]);
  });

  it('closes with an accepted order, and keeps what was typed of a refused one', async () => {
    await open({ side: Buy });
    await type('200');
    await send();
    desk.reportOrder({ exchange: 'CFSFUNDS', symbol: 'F1', orderStatus: '8', responseText: 'Closed today' }, 'order-1');
    // The refused order leads back to the form with its amount, now written with two decimals.
    await vi.waitFor(() => {
      expect(field()?.value).toBe('200.00');
    });
    expect(desk.messages.join()).toContain('Closed today');
    expect(close).not.toHaveBeenCalled();
    // Not send, which expects a single request in all, while this is the second.
    await confirm();
    desk.reportOrder({ exchange: 'CFSFUNDS', symbol: 'F1', clientOrderId: '18', orderStatus: 'A' }, 'order-2');
    await vi.waitFor(() => {
      expect(close).toHaveBeenCalledOnce();
    });
  });

  it.each([
    ['stays open with a part that was typed since', '50', 0],
    ['closes with the part that stands there still', '40', 1],
  ])('%s when an order that nobody had answered turns out to have arrived', async (_, typedSince, closed) => {
    hold({ qty: 100 });
    await open({ side: Sell });
    await press('mat-checkbox input');
    await type('40');
    await press('button[type=submit]');
    // The steps of confirm are written out here, because the false clock has to start between the
    // charges and the click that sends.
    fixture.componentInstance.orderEntity.commission = 1;
    await fixture.whenStable();
    vi.useFakeTimers();
    all('app-fund-order-confirmation .actions button')[1]?.click();
    // Lets 10.1 seconds go by without an answer; after that the form can be typed in again.
    await vi.advanceTimersByTimeAsync(10_100);
    // The real clock is back before type is called, which waits for the fixture to settle.
    vi.useRealTimers();
    await type(typedSince);
    desk.reportOrder({ exchange: 'CFSFUNDS', symbol: 'F1', clientOrderId: '18', orderStatus: 'A' }, 'order-1');
    await fixture.whenStable();
    // The late report is about the 40 that were sent. With 40 still in the field the ticket is
    // done and closes once; with 50 it stays, so that the newer entry is not lost.
    expect([field()?.value, close.mock.calls.length]).toEqual([typedSince, closed]);
  });
});
