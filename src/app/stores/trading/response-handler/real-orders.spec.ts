import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Observable, filter, firstValueFrom, map } from 'rxjs';
import { WebSocket as NodeSocket } from 'ws';
import { Channels, Protocols } from '@protocol/codes/connections';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes, TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { UserState } from '@auth/user-state';
import { TradeBackends } from '@app/constants/connections';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { hashText } from '@app/core/formatting/password-hash';
import { CONSOLE, SOCKET_FACTORY } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { TradeRefreshTokenService } from '@app/core/trade/trade-refresh-token.service';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { isAnswerTo } from '../submission/order-answer';
import { TradeInquiries } from './trade-inquiries.service';
import { TradeStreamingResponseHandler } from './trade-streaming-response-handler';
import { useBrokerage } from '../../../../testing/brokerage-process';

const { TRS, RestAPIPost } = TradeBackends;
const SALT = 'ABCDEFGH';

/** Requests and answers against the simulated brokerage, on a real socket. */
describe('Trading with the brokerage', () => {
  const userState = UserState.getInstance();
  const brokerage = useBrokerage();
  let dataService: DataService;
  let handler: TradeStreamingResponseHandler;
  let tradeService: TradeService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: SOCKET_FACTORY, useValue: (address: string) => new NodeSocket(address) },
      ],
    });
    dataService = TestBed.inject(DataService);
    tradeService = TestBed.inject(TradeService);
    handler = TestBed.inject(TradeStreamingResponseHandler);
  });

  afterEach(() => {
    dataService.disconnectAll();
    userState.clearInstance(true);
    userState.tradeRestApiEnabled = false;
  });

  function connect(path: string): void {
    const urls = [`ws://${brokerage.host}/${path}`];
    dataService.initConnection({ channel: Channels.Trade, urls, isSecure: true, protocol: Protocols.Websoket });
  }

  function answer(type: number, group = TradeMetaGroups.Authentication): Promise<TradeResponse> {
    return firstValueFrom(handler.getTradeResponseStream().pipe(filter(response => isResponse(response, group, type))));
  }

  function enter({ header, data }: TradeResponse): void {
    userState.setTadeValues({ ...data, SESN_ID: header.sessionId });
    dataService.confirmLogin(Channels.Trade);
  }

  async function logIn(): Promise<void> {
    connect('trade');
    const loginPassword = await hashText('Demo1234', SALT);
    const loggedIn = answer(TradeAuthResponseTypes.AuthNormal);
    tradeService.sendToTrade(TradeRequests.Authentication, TRS, { loginName: 'sara', loginPassword });
    enter(await loggedIn);
  }

  function answersTo(order: OrderTicketEntity): Observable<OrderRecord> {
    const answers = handler.getOrderStatusStream().pipe(filter(response => isAnswerTo(order, response, () => false)));
    return answers.pipe(map(({ data }) => data['orderDetail'] as OrderRecord));
  }

  async function submit(values: object): Promise<OrderRecord> {
    const order = new OrderTicketEntity(values);
    const first = firstValueFrom(answersTo(order));
    tradeService.sendToTrade(TradeRequests.OrderSubmit, TRS, order, await hashText('Trade1234', SALT));
    return first;
  }

  it('knows the answer to each of two orders in one symbol', async () => {
    await logIn();
    await brokerage.control('market', { rate: 0 });
    const holdings = answer(InquiryResponseTypes.Portfolio, TradeMetaGroups.Inquiry);
    tradeService.sendToTrade(TradeRequests.Portfolio, TRS, ['S1001']);
    expect((await holdings).data['holdingList']).not.toHaveLength(0);

    const limitOrder = {
      orderSubmissionType: OrderSubmissionType.NormalOrder,
      securityAccountNumber: 'S1001',
      exchangeCode: 'GLF',
      symbolCode: '1010',
      side: OrderSides.Buy,
      orderType: OrderTypes.Limit,
      tifType: TifTypes.DAY_ORDER,
      orderQuantity: 100,
      orderPrice: 240,
      tradeSession: 'REG',
    };
    const older = await submit(limitOrder);
    expect(older.orderStatus).toBe(OrderStatus.PENDING_NEW);

    const newer = new OrderTicketEntity({ ...limitOrder, orderQuantity: 1e9 });
    const first = firstValueFrom(answersTo(newer));
    await brokerage.control('fill', { orderId: older.clientOrderId, quantity: 40 });
    tradeService.sendToTrade(TradeRequests.OrderSubmit, TRS, newer);
    expect((await first).orderStatus).toBe(OrderStatus.REJECTED);

    const amended = await submit({
      ...limitOrder,
      orderSubmissionType: OrderSubmissionType.AmendOrder,
      clientOrderId: older.clientOrderId,
      orderQuantity: 120,
    });
    expect(amended).toMatchObject({ orgClientOrderId: older.clientOrderId, orderQuantity: 120, filledQty: 40 });
    const cancelled = await submit({
      ...limitOrder,
      orderSubmissionType: OrderSubmissionType.CancelOrder,
      orderCategory: OrderCategory.NORMAL,
      clientOrderId: amended.clientOrderId,
    });
    expect(cancelled.orderStatus).toBe(OrderStatus.PENDING_CANCEL);
  });

  it('answers inquiries, also about what a mail address needs', async () => {
    await logIn();
    const inquiries = TestBed.inject(TradeInquiries);
    const password = await hashText('Trade1234', SALT);
    const answers = await Promise.all([
      inquiries.ask(TradeRequests.VerifyTradingPassword, 2, password, true),
      inquiries.ask(TradeRequests.GenerateOTP),
      inquiries.ask(TradeRequests.InquireUserProfile),
      inquiries.ask(TradeRequests.VerifyContactDetails, {
        type: 1,
        email: 'a+b@c.example',
        emailUrl: `http://${brokerage.host}/verifyDetails?origin=velta&type=1&k1=1&k3=${encodeURIComponent('a+b@c.example')}&k2=`,
      }),
      inquiries.ask(TradeRequests.CashTransfer, {
        userId: '700123',
        fromCashAccount: 'nobody’s',
        toCashAccount: 'C2',
        amount: 1,
        fromSecurityAccount: 'S1',
        toSecurityAccount: 'S2',
      }),
    ]);
    expect(answers).toMatchObject([
      { kind: 'answered', data: { level2AuthStatus: 1 } },
      { kind: 'answered', data: { otpId: expect.any(String) as string } },
      { kind: 'answered', data: { customerRecord: { isEmailVerified: expect.any(Number) as number } } },
      { kind: 'answered', data: { contactType: 1 } },
      { kind: 'refused', reason: expect.any(String) as string },
    ]);
  });

  it('logs in over REST, renews the token and opens the push line with it', async () => {
    TestBed.inject(ConfigService).tradeRestApiUrl = `http://${brokerage.host}/trade-api`;
    userState.tradeRestApiEnabled = true;
    connect('trade-push');
    const loginPassword = await hashText('Demo1234', SALT);
    const login = firstValueFrom(tradeService.getTradeRestResponseStream());
    tradeService.sendToTrade(TradeRequests.Authentication, RestAPIPost, { loginName: 'rest', loginPassword });
    const { data } = await login;
    userState.setTadeValues(data);
    const tokens = TestBed.inject(TradeRefreshTokenService);
    tokens.takeTokens(data);
    expect(await tokens.renew()).not.toBe(data['accessToken']);
    const loggedIn = answer(TradeAuthResponseTypes.JwtWsConnection);
    tradeService.sendToTrade(TradeRequests.JwtWsConnection, TRS);
    expect((await loggedIn).header).toMatchObject({ responseStatus: 1, sessionId: expect.any(String) });
  });
});
