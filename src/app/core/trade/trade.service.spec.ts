import 'fake-indexeddb/auto';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { OrderTypes } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { TradeBackends } from '@app/constants/connections';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { ConfigService } from '../configuration/config.service';
import { DataService, SocketRequest } from '../connections/data.service';
import { ClientDeviceInfo } from '../device/client-device-info';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { SessionEndService } from '../events/session-end.service';
import { OrderToSend } from './request-populater/order-to-send';
import { TradeResponse } from './trade-response';
import { TradeService } from './trade.service';

const { TRS, RestAPIGet, RestAPIPost } = TradeBackends;

interface Envelope {
  readonly HED: Readonly<Record<string, unknown>>;
  readonly DAT: Readonly<Record<string, unknown>>;
}

const transfer = {
  userId: '700123',
  fromCashAccount: 'C1',
  toCashAccount: 'C2',
  amount: 100,
  fromSecurityAccount: 'S1',
  toSecurityAccount: 'S2',
};

describe('TradeService', () => {
  const userState = UserState.getInstance();
  let console: ReturnType<typeof fakeConsole>;
  let http: HttpTestingController;
  let hasLine: boolean;
  let service: TradeService;
  let sent: { readonly request: SocketRequest; readonly isAuthentication: boolean | undefined }[];
  let refused: TradeResponse[];
  let restResponses: TradeResponse[];

  beforeEach(() => {
    console = fakeConsole();
    hasLine = true;
    [sent, refused, restResponses] = [[], [], []];
    const sendToWs = (request: SocketRequest, isAuthentication?: boolean) => {
      sent.push({ request, isAuthentication });
      return hasLine;
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClientTesting(),
        { provide: CONSOLE, useValue: console },
        { provide: DataService, useValue: { sendToWs } },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    TestBed.inject(ConfigService).tradeRestApiUrl = 'https://host/trade-api';
    service = TestBed.inject(TradeService);
    service.getRefusedResponseStream().subscribe(response => refused.push(response));
    service.getTradeRestResponseStream().subscribe(response => restResponses.push(response));
    userState.setTadeValues({ SESN_ID: 'S-1', userId: '700123', institutionId: '1' });
  });

  afterEach(() => {
    userState.clearInstance(true);
    ClientDeviceInfo.getInstance().channel = 36;
  });

  function lastMessage(): Envelope {
    return JSON.parse(sent.at(-1)?.request.data ?? '{}') as Envelope;
  }

  it.each<[string, () => void, string, object]>([
    [
      'a change of password',
      () => {
        const hashes = {
          oldLoginPwdHash: 'h1',
          newLoginPwdHash: 'h2',
          oldTradingPwdHash: 'h3',
          newTradingPwdHash: 'h4',
        };
        service.sendToTrade(TradeRequests.ChangePassword, TRS, {
          changePasswordMode: 3,
          institutionId: '1',
          ...hashes,
        });
      },
      '5/3',
      {
        CHG_PWD_MODE: 3,
        INST: '1',
        OLD_LGN_PWD_HSH: 'h1',
        NEW_LGN_PWD_HSH: 'h2',
        OLD_TRD_PWD_HSH: 'h3',
        NEW_TRD_PWD_HSH: 'h4',
      },
    ],
    [
      'the check of a trading password',
      () => {
        service.sendToTrade(TradeRequests.VerifyTradingPassword, TRS, 2, 'h', true);
      },
      '5/2',
      { LVL_2_AUTH_TYP: 2, TRD_PWD: 'h', IS_SESN_VLDTN: 1, IS_PWD_HSH: 1 },
    ],
    [
      'a cash transfer',
      () => {
        service.sendToTrade(TradeRequests.CashTransfer, TRS, transfer, 'h');
      },
      '4/4',
      {
        FROM_CSH_ACC: 'C1',
        USR_NO: '700123',
        TO_CSH_ACC: 'C2',
        AMT: 100,
        FROM_SEC_ACC: 'S1',
        TO_SEC_ACC: 'S2',
        TRD_PWD: 'h',
      },
    ],
    [
      'one account as a list',
      () => {
        service.sendToTrade(TradeRequests.AccountSummary, TRS, 'S1');
      },
      '3/53',
      { SEC_ACC_LST: ['S1'] },
    ],
    [
      'a record with the trading password',
      () => {
        service.sendToTrade(TradeRequests.TotalViewSubscription, TRS, { userId: '700123', packageID: '7' }, 'h');
      },
      '11/25',
      { USR_NO: '700123', PKG_ID: '7', TRD_PWD: 'h' },
    ],
  ])('sends %s', (_case, send, type, data) => {
    send();
    const { HED, DAT } = lastMessage();
    expect(`${String(HED['MSG_GRP'])}/${String(HED['MSG_TYP'])}`).toBe(type);
    expect(DAT).toEqual(data);
  });

  it('says who sends', () => {
    userState.clientIP = '203.0.113.7';
    service.sendToTrade(TradeRequests.RestrictedCurrencyList, TRS);
    expect(lastMessage().HED).toMatchObject({
      CHNL_ID: 36,
      SESN_ID: 'S-1',
      USR_ID: '700123',
      CL_IP: '203.0.113.7',
      INST_CODE: '1',
    });
    userState.clientIP = '';
  });

  it('says so anew when a request has waited for the line', () => {
    service.sendToTrade(TradeRequests.RestrictedCurrencyList, TRS);
    userState.setTadeValues({ SESN_ID: 'S-2' });
    const text = sent[0]?.request.rewrite?.() ?? '{}';
    expect((JSON.parse(text) as Envelope).HED['SESN_ID']).toBe('S-2');
  });

  it.each([
    [44, 47, 47],
    [44, undefined, 44],
    [0, undefined, 39],
  ])('names the channel (device %s, user %s)', (device, user, expected) => {
    ClientDeviceInfo.getInstance().channel = device;
    userState.setTadeValues({ nativeCommunicationChannel: user });
    service.sendToTrade(TradeRequests.RestrictedCurrencyList, TRS);
    expect(lastMessage().HED['CHNL_ID']).toBe(expected);
  });

  it('names the user where nobody is logged in, and lets such requests open the line', () => {
    userState.clearInstance(true);
    userState.username = 'sara';
    service.sendToTrade(TradeRequests.PasswordPolicy, TRS, 1);
    expect(lastMessage().HED['LGN_NME']).toBe('sara');
    expect(sent[0]).toMatchObject({ isAuthentication: true, request: { mustNotWait: false } });
  });

  describe('with an order', () => {
    let order: OrderToSend;

    beforeEach(() => {
      order = {
        orderSubmissionType: OrderSubmissionType.NormalOrder,
        exchangeCode: 'GLF',
        symbolCode: '1010',
        orderType: OrderTypes.Market,
      };
    });

    it('gives each submission an id of its own, and never lets it wait', () => {
      service.sendToTrade(TradeRequests.OrderSubmit, TRS, order, 'h');
      const first = lastMessage();
      expect(first.HED['CL_REQ_ID']).toBe(order.submission?.clientRequestId);
      expect(first.DAT).toMatchObject({ TRD_PWD: 'h', IS_PWD_HSH: 1 });
      service.sendToTrade(TradeRequests.OrderSubmit, TRS, order);
      expect(lastMessage().HED['CL_REQ_ID']).not.toBe(first.HED['CL_REQ_ID']);
      expect(lastMessage().DAT).not.toHaveProperty('TRD_PWD');
      expect(sent[0]?.request.mustNotWait).toBe(true);
    });

    it.each([
      ['the line is down', {}, 1],
      ['its bracket has no price', { isBracketOrderSelected: true }, 0],
      ['nobody said what to do with it', { orderSubmissionType: undefined }, 0],
    ])('refuses it at once when %s', async (_case, changes, messages) => {
      hasLine = false;
      Object.assign(order, changes);
      service.sendToTrade(TradeRequests.OrderSubmit, TRS, order);
      expect(refused).toEqual([]); // the ticket is still busy with sending
      await Promise.resolve();
      expect(refused.map(({ header }) => header.clientRequestId)).toEqual([order.submission?.clientRequestId]);
      expect(sent).toHaveLength(messages);
    });
  });

  it('answers a transfer that could not leave as a failed one', async () => {
    hasLine = false;
    service.sendToTrade(TradeRequests.CashTransfer, TRS, transfer);
    await Promise.resolve();
    expect(refused[0]?.header).toMatchObject({ messageGroup: 4, messageType: 104, responseStatus: 0 });
  });

  it('lets an inquiry carry an id also with values in a row, and refuses it without a line', async () => {
    hasLine = false;
    service.sendInquiry(TradeRequests.VerifyTradingPassword, 'q1', 2, 'h', true);
    expect(lastMessage()).toMatchObject({ HED: { CL_REQ_ID: 'q1' }, DAT: { TRD_PWD: 'h', IS_PWD_HSH: 1 } });
    expect(sent[0]).toMatchObject({ isAuthentication: false, request: { mustNotWait: true } });
    await Promise.resolve();
    expect(refused[0]?.header).toMatchObject({ clientRequestId: 'q1', messageType: 102, responseStatus: 0 });
  });

  it("reads the user's data over REST", async () => {
    service.sendToTrade(TradeRequests.RestUserDetailsInfo, RestAPIGet, '700123');
    http.expectOne('https://host/trade-api/user-detail-info?USR_ID=700123').flush({ FRST_NME: 'Sara' });
    service.sendToTrade(TradeRequests.RestPriceToken, RestAPIGet, '700123');
    http.expectOne('https://host/trade-api/user-price-token?USR_ID=700123').flush(null);
    service.sendToTrade(TradeRequests.RestUserPortfolios, RestAPIGet, '700123');
    http.expectOne('https://host/trade-api/user-portfolios?USR_ID=700123').error(new ProgressEvent('error'));
    await vi.waitFor(() => {
      expect(console.lines.join()).toContain('user-portfolios failed');
    });
    expect(restResponses).toEqual([
      { header: { responseType: TradeRequests.RestUserDetailsInfo }, data: { firstName: 'Sara' } },
      { header: { responseType: TradeRequests.RestPriceToken }, data: {} },
    ]);
    expect(console.lines.join()).toContain(
      `Empty data content in the response for the request of Type: ${TradeRequests.RestPriceToken}`,
    );
  });

  it('drops the data of a user who has left before it came', async () => {
    service.sendToTrade(TradeRequests.RestUserPortfolios, RestAPIGet, '700123');
    const request = http.expectOne('https://host/trade-api/user-portfolios?USR_ID=700123');
    await TestBed.inject(SessionEndService).endSession();
    expect(request.cancelled).toBe(true);
    await Promise.resolve();
    expect(restResponses).toEqual([]);
    expect(console.lines).toEqual([]);
  });

  it('logs in over REST', async () => {
    service.sendToTrade(TradeRequests.Authentication, RestAPIPost, { loginName: 'rest', loginPassword: 'h' });
    const request = http.expectOne({ method: 'POST', url: 'https://host/trade-api/user-login' });
    expect(JSON.parse(request.request.body as string)).toMatchObject({
      HED: { MSG_GRP: 5, MSG_TYP: 20, LGN_NME: 'rest' },
      DAT: { LGN_PWD: 'h', IS_PWD_HSH: 1 },
    });
    request.flush({ response: { HED: { MSG_GRP: 5, MSG_TYP: 120, RES_STS: 1 }, DAT: { ACS_TKN: 'a1' } } });
    await vi.waitFor(() => {
      expect(restResponses).toHaveLength(1);
    });
    expect(restResponses[0]).toMatchObject({
      header: { responseType: TradeRequests.Authentication, responseStatus: 1 },
      data: { accessToken: 'a1' },
    });
  });

  it('answers a login over REST that has failed', async () => {
    service.sendToTrade(TradeRequests.Authentication, RestAPIPost, { loginName: 'rest', clientRequestId: 'c1' });
    http.expectOne('https://host/trade-api/user-login').flush(null, { status: 503, statusText: 'Busy' });
    await vi.waitFor(() => {
      expect(restResponses).toHaveLength(1);
    });
    expect(restResponses[0]?.header).toMatchObject({ clientRequestId: 'c1', responseStatus: 0 });
  });
});
