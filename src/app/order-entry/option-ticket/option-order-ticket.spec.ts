import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderSides, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { OptionOrderTicketMode } from '@app/constants/order-tickets';
import { setFields } from '@app/core/live/set-fields';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { findContract } from '@app/stores/market-data/options/find-contract';
import { OptionDataStore } from '@app/stores/market-data/options/option-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { OptionOrderTicketComponent } from './option-order-ticket.component';

const EXPIRY = '20300215';
const CALL = 'ACME\\30B15\\100';

describe('OptionOrderTicketComponent', () => {
  let desk: TradingDesk;
  let fixture: ComponentFixture<OptionOrderTicketComponent>;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [dateProviders, { provide: CHART_LIBRARY, useValue: () => new Promise(() => undefined) }],
    });
    desk = new TradingDesk();
    const users = TestBed.inject(TradeUserDataStore);
    const orderTypes = [OrderTypes.Limit, OrderTypes.Stop].join();
    users.exchangeConfigMap = new Map([['OPRA', new Map([[TradingRuleTypes.OrderType, orderTypes]])]]);
    const tradeAccountList = [{ exchange: 'OPRA', tradeEnabledStatus: 1, brokerId: '9' }];
    users.userEntity.portfolioList = users.userEntity.portfolioList
      .filter(({ cashAccountCurrency }) => cashAccountCurrency === 'USD')
      .map(portfolio => ({ ...portfolio, exchanges: 'OPRA', tradeAccountList }));
    vi.spyOn(TestBed.inject(TradeHelperService), 'allowEntitlementToCustomer').mockReturnValue(true);
    fixture = await desk.open(OptionOrderTicketComponent, { isOneStopTrading: true, contract: listedCall() });
    quote(4.2);
    vi.useFakeTimers({ shouldAdvanceTime: true });
  });

  afterEach(() => vi.useRealTimers());

  function listedCall() {
    const underlying = ['NSDQ', 'ACME'] as const;
    const { expiries } = TestBed.inject(OptionDataStore);
    expiries.get({ underlying, expiry: EXPIRY });
    const [call, put] = [CALL, 'ACME\\30N15\\100'].map(symbolCode => {
      const kind = { assetClass: AssetClassTypes.Options, currency: 'USD', decimalPlaces: 2, lotSize: 100 };
      return { exchangeCode: 'OPRA', symbolCode, ...kind };
    });
    const ROWS = [{ optionDate: EXPIRY, term: 'M', rootSymbol: 'ACME', strikePrice: 100, call, put }];
    const DATES = [{ optionDate: EXPIRY, term: 'M' }];
    const parsed = { MT: PriceMessageTypes.OptionChain, TKN: ['NSDQ~ACME', EXPIRY], DATES, ROWS };
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(parsed)) handle(parsed);
    const expiry = expiries.find({ underlying, expiry: EXPIRY })?.dataMap[EXPIRY];
    return expiry && findContract(expiry, contract());
  }

  const contract = () => TestBed.inject(ExchangeDataStore).getOrAddStock(['OPRA', CALL]);
  const quote = (bestAskPrice: number) => {
    contract().setValues({ bestBidPrice: 4, bestAskPrice, lastTradePrice: bestAskPrice });
    contract().wake();
  };
  const press = async (selector: string) => {
    const button = await vi.waitUntil(() => [...document.querySelectorAll<HTMLElement>(selector)].at(-1));
    button.click();
  };
  const sendFrom = async (ticket: OptionOrderTicketComponent) => {
    await press('form [type=submit]:enabled');
    ticket.orderEntity.commission = 1;
    await press('app-last-step .actions button:last-child:enabled');
    await vi.advanceTimersByTimeAsync(50);
  };

  it('takes a stop price of some cents, key by key', async () => {
    const { orderEntity } = fixture.componentInstance;
    orderEntity.orderType = OrderTypes.Stop;
    await fixture.whenStable();
    const fields = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLInputElement>('.field--num input');
    const field = [...fields].at(-1) ?? document.createElement('input');
    field.value = '';
    for (const key of '0.05') {
      field.value += key;
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    }
    expect(orderEntity.stopPrice).toBe(0.05);
  });

  it('goes on beside a chain with what was typed once its page is back, but not with an order on its way', async () => {
    const orderTicketMode = OptionOrderTicketMode.EmbeddedMode;
    const inputs = { contract: listedCall(), optionOrder: { orderSide: OrderSides.Buy }, orderTicketMode };
    const comeAndGo = async (go: (ticket: OptionOrderTicketComponent) => void) => {
      const beside = await desk.open(OptionOrderTicketComponent, inputs);
      const quantity = beside.componentInstance.entry.terms.quantity();
      go(beside.componentInstance);
      beside.destroy();
      return quantity;
    };
    const quantities = [
      await comeAndGo(({ entry }) => {
        entry.terms.typeQuantity('2');
      }),
      await comeAndGo(({ orderEntity }) => {
        orderEntity.step = 'sending';
      }),
      await comeAndGo(() => undefined),
    ];
    expect(quantities).toEqual([undefined, 2, undefined]);
  });

  it('knows what was sent from its window, so that no second one leaves unasked', async () => {
    const ticket = fixture.componentInstance;
    ticket.entry.terms.typeQuantity('2');
    await fixture.whenStable();
    await press('button[type=button].btn--wide');
    const { openDialogs } = TestBed.inject(MatDialog);
    await vi.waitFor(() => {
      expect(openDialogs).toHaveLength(1);
    });
    const window = openDialogs[0]?.componentInstance as OptionOrderTicketComponent;
    const condition = { conditionType: OrderConditionType.ADVANCED, condOrderField: ConditionalOrderFields.Last };
    setFields(window.orderEntity, condition, { condOrderValue: 5 });
    await sendFrom(window);
    quote(5.1); // beyond the price for which it waits
    await vi.advanceTimersByTimeAsync(10_010);
    window.closeDialog();
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [] });
    quote(4.5);
    await vi.advanceTimersByTimeAsync(1600);
    const { awaited, terms } = ticket.entry;
    const shown = [terms.price(), awaited.operator(), ticket.orderEntity.condOrderValue];
    expect(shown).toEqual([5, ConditionOperator.GreatOrEqual, 5]);
    desk.reportOrder({ exchange: 'OPRA', symbol: CALL, orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await sendFrom(ticket);
    expect(desk.requests(TradeRequests.OptionOrderSubmit)).toHaveLength(1);
  });
});
