import { TestBed } from '@angular/core/testing';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { UserState } from '@auth/user-state';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { TradeService } from '@app/core/trade/trade.service';
import { PriceStreamingResponseHandler } from '../../market-data/response-handler/price-streaming-response-handler';
import { MarginableSymbols } from '../rules/marginable-symbols.service';
import { TradingSurroundings } from '../testing';
import { TradeSession } from './trade-session.service';

const user = {
  userId: '7',
  institutionId: '1',
  SESN_ID: 'S1',
  accessToken: 'secret',
  priceFeeds: 'p~m',
  sessionIdleTimeout: 300_000,
  entitlementArray: ['BRACKET_ORDERS_ENABLED'],
  masterDataVersionList: [
    { masterDataType: TradeMasterDataTypes.MarginableSymbols, version: '3' },
    { masterDataType: TradeMasterDataTypes.MasterData, version: '4' },
  ],
  portfolioList: [
    { securityAccountNumber: 'S1', exchanges: 'GLF,NSDQ', isTradeEnabled: 1 },
    { securityAccountNumber: 'S2', exchanges: 'BOND', isTradeEnabled: 0 },
  ],
};

describe('TradeSession', () => {
  const userState = UserState.getInstance();
  let requests: [TradeRequests, ...unknown[]][];
  let restored: Promise<void>;
  let session: TradeSession;
  let surroundings: TradingSurroundings;

  beforeEach(() => {
    surroundings = new TradingSurroundings();
    requests = [];
    restored = Promise.resolve();
    surroundings.cache.entries.set('MarginableSymbols', { data: {}, version: '3' });
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        { provide: PriceStreamingResponseHandler, useValue: null },
        {
          provide: ConfigService,
          useValue: { getPriceConnectionConfig: (text: string) => [text], getConfigVal: () => Promise.resolve() },
        },
        { provide: DataService, useValue: { initConnection: (text: string) => requests.push([0 as never, text]) } },
        {
          provide: TradeService,
          useValue: {
            sendToTrade: (request: TradeRequests, _: number, ...values: unknown[]) =>
              requests.push([request, ...values]),
            sendInquiry: (request: TradeRequests, _: string, ...values: unknown[]) =>
              requests.push([request, ...values]),
          },
        },
      ],
    });
    TestBed.overrideProvider(PreferenceService, {
      useValue: Object.assign(surroundings.preferences, { restoreFromDevice: () => restored }),
    });
    session = TestBed.inject(TradeSession);
    session.takeUser(user);
  });

  afterEach(() => {
    userState.clearInstance(true);
  });

  it('makes the user known and asks for what he owns, but not for files that the device has', async () => {
    await session.open();
    await vi.waitFor(() => {
      expect(requests.at(-1)?.[0]).toBe(TradeRequests.PasswordPolicy);
    });
    expect(requests.map(([request]) => request)).toEqual([
      0,
      TradeRequests.InstitutionalData,
      TradeRequests.TradeMasterData,
      TradeRequests.ExchangeRate,
      TradeRequests.AccountSummary,
      TradeRequests.Portfolio,
      TradeRequests.OrderListV3,
      TradeRequests.GetRecurringPaymentExists,
      TradeRequests.PasswordPolicy,
    ]);
    expect(requests).toContainEqual([TradeRequests.TradeMasterData, TradeMasterDataTypes.MasterData, '4']);
    expect(userState).toMatchObject({ tradableExchangeList: ['GLF', 'NSDQ'], sessionIdleTimeout: 300_000 });
    expect(userState.getTradeDetails()).not.toHaveProperty('accessToken');
    expect(TestBed.inject(EntitlementService).isEntitled('BRACKET_ORDERS_ENABLED')).toBe(true);
  });

  it('asks again for rules and rates that have not come, or nobody can sell and dollars count as dinars', async () => {
    vi.useFakeTimers();
    await session.open();
    await vi.advanceTimersByTimeAsync(10_000);
    const { ExchangeRate, TradeMasterData } = TradeRequests;
    const asked = (type: TradeRequests) => requests.filter(([request]) => request === type).length;
    expect([TradeMasterData, ExchangeRate].map(asked)).toEqual([2, 2]);
    vi.useRealTimers();
  });

  it('knows for which shares there is credit also when the device keeps nothing', async () => {
    await session.open();
    const marginableSymbolList = [{ exchange: 'NSDQ', symbol: 'ACME' }];
    const file = { masterDataType: TradeMasterDataTypes.MarginableSymbols, marginableSymbolList };
    surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.TradeMasterData, file);
    surroundings.cache.entries.clear();
    expect(TestBed.inject(MarginableSymbols).has('NSDQ', 'ACME')).toBe(true);
  });

  it('reads rights that come as numbers, and leaves an idle time that nobody can mean to the usual one', () => {
    session.takeUser({ entitlementArray: [5, '2'], sessionIdleTimeout: 900 });
    const entitlements = TestBed.inject(EntitlementService);
    expect(['STORE_ENABLED', 'BRACKET_ORDERS_ENABLED'].map(key => entitlements.isEntitled(key))).toEqual([true, true]);
    expect(userState.sessionIdleTimeout).toBe(0);
  });

  it('refuses the portfolio builder until the user is entitled to it', () => {
    const entitlementService = TestBed.inject(EntitlementService);
    expect(entitlementService.isRefused(WidgetTypes.PortfolioBuilder)).toBe(true);
    session.takeUser({ sessionIdleTimeout: 300_000 }); // what comes later leaves it as it is
    session.takeUser({ entitlementArray: ['PORTFOLIO_BUILDER_ENABLED'] });
    session.takeUser({ sessionIdleTimeout: 300_000 });
    expect(entitlementService.isRefused(WidgetTypes.PortfolioBuilder)).toBe(false);
  });

  it('asks for nothing when the user has left meanwhile', async () => {
    let finish = () => undefined as void;
    restored = new Promise(resolve => (finish = resolve));
    const opening = session.open();
    userState.clearInstance(true);
    finish();
    await opening;
    expect(requests).toHaveLength(1);
  });
});
