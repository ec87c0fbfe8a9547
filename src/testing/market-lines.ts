import { EnvironmentProviders, Provider } from '@angular/core';
import { provideHttpClient, withFetch, withInterceptorsFromDi } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';
import { WebSocket as NodeSocket } from 'ws';
import { Channels, Protocols } from '@protocol/codes/connections';
import { readTradeAnswer, writeTradeRequest } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeAuthRequestTypes } from '@protocol/trade/message-types';
import { UserState } from '@auth/user-state';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { hashText } from '@app/core/formatting/password-hash';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE, SOCKET_FACTORY } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { ExchangeStoreAccess } from '@app/core/price/login/exchange-store-access';
import { MetaAuthHandlerService } from '@app/core/price/login/meta-auth-handler.service';
import { PriceAuthHandlerService } from '@app/core/price/login/price-auth-handler.service';
import { sessionInterceptorProvider } from '@app/core/trade/session-interceptor';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceStreamingResponseHandler } from '@app/stores/market-data/response-handler/price-streaming-response-handler';
import english from '../assets/localization/en.json';
import { BrokerageProcess, useBrokerage } from './brokerage-process';

/** Sara's lines to a simulated brokerage, with everything between them and the stores of market data. */
export class MarketLines {
  readonly log = fakeConsole();
  readonly providers: readonly (EnvironmentProviders | Provider)[] = [
    { provide: CONSOLE, useValue: this.log },
    { provide: SOCKET_FACTORY, useValue: (address: string) => new NodeSocket(address) },
    provideHttpClient(withFetch(), withInterceptorsFromDi()),
    sessionInterceptorProvider,
    { provide: ExchangeStoreAccess, useExisting: ExchangeDataStore },
  ];

  constructor(private readonly host: string) {}

  /** Logs in on all of them, in English. The test bed must have the providers. */
  async open(): Promise<void> {
    Object.assign(TestBed.inject(LocalizationService).language, english.TRANSLATIONS.EN);
    TestBed.inject(ConfigService).searchServicesUrl = `http://${this.host}/search`;
    TestBed.inject(PriceStreamingResponseHandler);
    await this.logIn();
    this.connect(Channels.Price, 'price');
    this.connect(Channels.PriceMeta, 'meta');
    await firstValueFrom(TestBed.inject(PriceAuthHandlerService).authenticateConnection());
    await firstValueFrom(TestBed.inject(MetaAuthHandlerService).authenticateConnection());
  }

  close(): void {
    TestBed.inject(DataService).disconnectAll();
    UserState.getInstance().clearInstance(true);
  }

  private connect(channel: Channels, path: string): void {
    const urls = [`ws://${this.host}/${path}`];
    TestBed.inject(DataService).initConnection({ channel, urls, isSecure: true, protocol: Protocols.Websoket });
  }

  private async logIn(): Promise<void> {
    const dataService = TestBed.inject(DataService);
    this.connect(Channels.Trade, 'trade');
    const ofTrade = dataService.getResponseSteam().pipe(filter(({ channel }) => channel === Channels.Trade));
    const answer = firstValueFrom(ofTrade);
    const header = { messageGroup: TradeMetaGroups.Authentication, messageType: TradeAuthRequestTypes.AuthNormal };
    const loginPassword = await hashText('Demo1234', 'ABCDEFGH');
    const data = writeTradeRequest({ ...header, loginName: 'sara' }, { loginPassword, isPasswordHashed: 1 });
    dataService.sendToWs({ channel: Channels.Trade, data }, true);
    const read = readTradeAnswer((await answer).data);
    if (!read.ok) throw new Error(read.reason);
    UserState.getInstance().setTadeValues({ ...read.data, SESN_ID: read.header.sessionId });
    dataService.confirmLogin(Channels.Trade);
  }
}

/** One brokerage for the tests around, and new lines to it for each. What the stores can't read fails the test. */
export function useMarketLines(): BrokerageProcess {
  const brokerage = useBrokerage();
  let lines: MarketLines;

  beforeEach(async () => {
    lines = new MarketLines(brokerage.host);
    TestBed.configureTestingModule({ providers: [...lines.providers] });
    await lines.open();
  });

  afterEach(() => {
    lines.close();
    expect(lines.log.lines.filter(line => line.includes('Failed'))).toEqual([]);
  });

  return brokerage;
}
