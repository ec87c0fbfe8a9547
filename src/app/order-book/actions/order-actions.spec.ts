/*
 * Runs `OrderActions` on a `TradingDesk` with fake windows and with order tickets that only note
 * which of them was opened. The tests go through `run` and compare what was asked, opened or
 * reported. The testing module has to be configured before anything is injected, since `TestBed`
 * takes no more providers after that.
 */
import { TestBed } from '@angular/core/testing';
import { MarketStatus } from '@protocol/codes/market-data';
import { OrderSides, OrderStatus, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { OrderActions } from './order-actions';

const { Close, Default, Open } = MarketStatus;
const { DAY_ORDER, GOOD_TILL_CANCEL } = TifTypes;

describe('OrderActions', () => {
  let desk: TradingDesk;
  let windows: FakeWindows;
  let opened: string[];
  let answer: DialogBoxResult | undefined;

  // By default the order is good till cancelled and has the state and type that the rules below
  // name, so it can be amended and a closed market matters to it. Each test overrides only what it
  // is about.
  const order = (values: object = {}) =>
    new OrderTicketEntity({
      clientOrderId: '17',
      exchangeCode: 'GLF',
      symbolCode: '1010',
      side: OrderSides.Buy,
      orderType: '2',
      orderStatus: OrderStatus.QUEUED,
      tifType: GOOD_TILL_CANCEL,
      ...values,
    });
  // The fields of `OrderActions` call `inject`, so it can only be created within an injection
  // context.
  const actions = () => TestBed.runInInjectionContext(() => new OrderActions());

  beforeEach(() => {
    [opened, answer] = [[], undefined];
    // Handed over as a function, so that a test can change `answer` between two questions.
    windows = new FakeWindows(() => answer);
    TestBed.configureTestingModule({
      providers: [
        windows.provider,
        { provide: PriceService, useValue: { sendToPrice: () => undefined } },
        {
          provide: OrderTickets,
          useValue: {
            canOpen: () => true,
            openCancel: () => opened.push('cancel'),
            openAmendment: () => opened.push('amend'),
          },
        },
      ],
    });
    desk = new TradingDesk();
    const rules = new Map([
      [TradingRuleTypes.Amend, OrderStatus.QUEUED],
      [TradingRuleTypes.AmendOrderTypes, '2'],
    ]);
    TestBed.inject(TradeUserDataStore).exchangeConfigMap = new Map([['GLF', rules]]);
  });

  // A question is expected only if both conditions meet: the market isn't known to be open, and
  // the order outlives the day. With a closed market the day order is cancelled at once, while the
  // good-till-cancelled one is asked about.
  it.each([
    ['open', Open, GOOD_TILL_CANCEL, false],
    ['not reported yet', Default, GOOD_TILL_CANCEL, true],
    ['closed, for an order of the day', Close, DAY_ORDER, false],
    ['closed', Close, GOOD_TILL_CANCEL, true],
  ])('warns of a market that is %s when the order would wait for it', async (_, marketStatus, tifType, isAsked) => {
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ marketStatus });
    await actions().run('CancelOrder', order({ tifType }));
    const questions = windows.opened.map(({ data }) => data['content']);
    // `answer` is still `undefined` here, which counts as a refusal: where a question came up, no
    // ticket was opened.
    expect([questions, opened]).toEqual(isAsked ? [['OFF_MARKET_CANCEL'], []] : [[], ['cancel']]);
    // With the first button chosen, the amendment goes through in all four cases, whether a
    // question came up or not.
    answer = DialogBoxResult.First;
    await actions().run('AmendOrder', order({ tifType }));
    expect(opened.at(-1)).toBe('amend');
  });

  it('says what became of an order that was filled while its menu was open', async () => {
    // No market state is set in this test, so an order that is good till cancelled would bring up
    // the question first. As a day order it goes straight to the check of its own state.
    await actions().run('AmendOrder', order({ orderStatus: OrderStatus.FILLED, tifType: DAY_ORDER }));
    expect([opened, desk.messages]).toEqual([[], ['CANNOT_AMEND_ORDER']]);
  });
});
