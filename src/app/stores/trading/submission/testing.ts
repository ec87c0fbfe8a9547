import { Provider, Type, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { NEVER, Subject } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { Channels } from '@protocol/codes/connections';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TradeRecord } from '@protocol/trade/data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeRequests } from '@protocol/trade/requests';
import { ConnectionStatus } from '@app/constants/connections';
import { DataService } from '@app/core/connections/data.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { FETCH } from '@app/core/platform/browser';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { internalError } from '@app/core/trade/order-submission';
import { OrderToSend } from '@app/core/trade/request-populater/order-to-send';
import { TradeRequestValues } from '@app/core/trade/request-values';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { PriceStreamingResponseHandler } from '../../market-data/response-handler/price-streaming-response-handler';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { TradeError, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradingSurroundings, loadCurrencies } from '../testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { UserState } from '@auth/user-state';

export interface SentRequest {
  readonly type: TradeRequests;
  readonly value: Readonly<Record<string, unknown>>;
  readonly values: readonly unknown[];
  /** Of a request whose answer is awaited. */
  readonly clientRequestId?: string;
}

const quote = { bestAskPrice: 251, bestBidPrice: 250, bestAskQty: 700, bestBidQty: 300, lastTradePrice: 250.5 };

/** The rule that an exchange may have for the time in force: a limit order lives until its date. */
const goodTillDate = "function(t){ if (t == '1') { return '0'; } return '6'; }";

/** A customer with a portfolio for each currency at his desk, and a trade back end that says what the test says. */
export class TradingDesk {
  readonly surroundings = new TradingSurroundings();
  readonly sent: SentRequest[] = [];
  readonly messages: string[] = [];
  /** Orders that the customer's lists have shown. */
  readonly knownOrderIds = new Set(['17']);
  readonly orderStatuses = new Subject<TradeResponse>();
  readonly responses = new Subject<TradeResponse>();
  /** A login has been accepted, also of a line that is back. */
  readonly logins = new Subject<Channels>();
  /** To the trade back end. */
  readonly line = signal({ status: ConnectionStatus.Connected, isSilent: false });
  /** What the application's own server sends. */
  publishedFile = new Response('{}');
  private readonly errors = new Subject<TradeError>();
  private readonly quotes = new Subject<ParsedPriceAnswer>();
  private readonly preferences = new Map<string, string>();
  private readonly preferenceChanges = signal(0);

  /** The test may put something else in the place of what the desk has. */
  constructor(...others: readonly Provider[]) {
    const { answers } = this.surroundings;
    const getPrefAsString = (key: string) => this.preferences.get(key) ?? '';
    TestBed.configureTestingModule({
      providers: [
        ...this.surroundings.providers,
        provideRouter([]),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: PriceStreamingResponseHandler, useValue: { getSymolSnapshotStream: () => this.quotes } },
        { provide: FETCH, useValue: () => Promise.resolve(this.publishedFile) },
        { provide: LocalizationService, useValue: texts },
        {
          provide: DataService,
          useValue: { loggedIn$: this.logins, statusStream$: NEVER, connection: () => this.line() },
        },
        { provide: TradeService, useValue: { sendToTrade: this.send, sendInquiry: this.sendInquiry } },
        {
          provide: TradeStreamingResponseHandler,
          useValue: {
            registerModelUpdater: answers.registerModelUpdater.bind(answers),
            getOrderStatusStream: () => this.orderStatuses,
            requestStatusStream$: NEVER,
            getTradeResponseStream: () => this.responses,
            getTradeErrorResponseStream: () => this.errors,
            sendInternalError: (...parts: Parameters<typeof internalError>) => {
              this.orderStatuses.next(internalError(...parts));
            },
          },
        },
        {
          provide: PreferenceService,
          useValue: {
            getPrefAsString,
            getPrefAsInt: (key: string) => Number(getPrefAsString(key)),
            getPrefAsBool: (key: string) => getPrefAsString(key) === 'true',
            revision: this.preferenceChanges,
            savePreferences: () => undefined,
          },
        },
        ...others,
      ],
    });
    this.furnish();
  }

  get bus(): NotificationService {
    return TestBed.inject(NotificationService);
  }

  setPreference(key: string, value: string): void {
    this.preferences.set(key, value);
    this.preferenceChanges.update(count => count + 1);
  }

  list(symbolCode: string, values: object = {}, exchangeCode = 'GLF'): void {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock([exchangeCode, symbolCode]);
    const currency = exchangeCode === 'GLF' ? 'KWF' : 'USD';
    const kind = { assetClass: AssetClassTypes.Equity, tcl1: 3, tcl2: 18, lotSize: 1, decimalPlaces: 1 };
    stock.setReferenceData({ ...kind, currency, dispCode: symbolCode, ...values });
  }

  /** The first prices of a symbol arrive. */
  quote(symbolCode: string, values: object = quote, exchangeCode = 'GLF'): void {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock([exchangeCode, symbolCode]);
    stock.setValues({ isSnapshotFrame: true, ...values });
    this.quotes.next({ MT: PriceMessageTypes.SnapshotSymbol, exchangeCode, symbolCode, isSnapshotFrame: true });
  }

  async open<T>(component: Type<T>, inputs: Readonly<Record<string, unknown>> = {}): Promise<ComponentFixture<T>> {
    const fixture = TestBed.createComponent(component);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return fixture;
  }

  requests(type: TradeRequests): readonly SentRequest[] {
    return this.sent.filter(request => request.type === type);
  }

  /** What the back end says to a request whose answer is awaited. */
  answer(request: SentRequest | undefined, data: TradeRecord, header: TradeResponse['header'] = {}): void {
    this.responses.next(new TradeResponse({ header: { ...header, clientRequestId: request?.clientRequestId }, data }));
  }

  /** What the back end says of an order; without a request id it is news of another one. */
  reportOrder(orderDetail: object, clientRequestId?: string, errorCode?: TradeErrorCodes): void {
    const header = { messageGroup: 1, messageType: 101, clientRequestId, errorCode };
    if (errorCode) this.errors.next(header);
    this.orderStatuses.next(new TradeResponse({ header, data: { orderDetail } }));
  }

  private readonly send = (type: TradeRequests, _backend: unknown, ...values: unknown[]): void => {
    const value = (values[0] ?? {}) as SentRequest['value'];
    this.sent.push({ type, value, values });
    if (type !== TradeRequests.OrderSubmit && type !== TradeRequests.OptionOrderSubmit) return;
    const [, , formerRequestId] = values as TradeRequestValues<TradeRequests.OrderSubmit>;
    const clientRequestId = formerRequestId ?? `order-${this.requests(type).length}`;
    (values[0] as OrderToSend).submission = { clientRequestId, knownOrderIds: new Set(this.knownOrderIds) };
  };

  private readonly sendInquiry = (type: TradeRequests, clientRequestId: string, ...values: unknown[]): void => {
    this.sent.push({ type, value: (values[0] ?? {}) as SentRequest['value'], values, clientRequestId });
  };

  private furnish(): void {
    loadCurrencies();
    const users = TestBed.inject(TradeUserDataStore);
    const tradeAccountList = ['GLF', 'NSDQ'].map(exchange => ({ exchange, tradeEnabledStatus: 1, brokerId: '9' }));
    const main = { securityAccountNumber: 'S1', accountCategory: AccountCategory.EQUITY, cashAccountCurrency: 'KWD' };
    const rights = { isTradeEnabled: 1, exchanges: 'GLF,NSDQ', tradeAccountList };
    const abroad = { ...main, securityAccountNumber: 'S2', cashAccountCurrency: 'USD' };
    users.userEntity.portfolioList = [
      { ...abroad, ...rights },
      { ...main, ...rights },
    ];
    users.exchangeConfigMap = new Map([
      [
        'GLF',
        new Map([
          [TradingRuleTypes.DefTifEx, goodTillDate],
          [TradingRuleTypes.OrderSide, [OrderSides.Buy, OrderSides.Sell].join()],
        ]),
      ],
    ]);
    UserState.getInstance().defaultSymbol = { exchangeCode: 'GLF', symbolCode: '1010' };
    this.bus.listen(NotificationTypes.SnackBar, message => {
      if (message?.data.length) this.messages.push([message.data].flat().join(' | '));
    });
  }
}

/** Texts that read like their keys. */
const texts = {
  activeLanguageCode: 'EN',
  getShortCodeValidatingIgnoreState: () => 'EN',
  language: new Proxy({}, { get: (_, key) => (key === 'ORDER_QUEUED_MSG' ? 'received |ORDER|' : String(key)) }),
};
