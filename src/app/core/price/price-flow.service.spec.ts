import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels, Protocols } from '@protocol/codes/connections';
import { DataService } from '../connections/data.service';
import { FakeSockets } from '../connections/testing';
import { CONSOLE, SOCKET_FACTORY } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { PriceFlow } from './price-flow.service';

describe('PriceFlow', () => {
  const channel = Channels.Price;
  let sockets: FakeSockets;
  let dataService: DataService;
  let priceFlow: PriceFlow;

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    sockets = new FakeSockets();
    TestBed.configureTestingModule({
      providers: [
        { provide: SOCKET_FACTORY, useValue: sockets.open },
        { provide: CONSOLE, useValue: fakeConsole() },
      ],
    });
    dataService = TestBed.inject(DataService);
    priceFlow = TestBed.inject(PriceFlow);
    dataService.getResponseSteam().subscribe(({ data }) => {
      if (data === 'accepted') dataService.confirmLogin(channel);
    });
    dataService.initConnection({ channel, urls: ['wss://one'], isSecure: true, protocol: Protocols.Websoket });
    logIn();
  });

  afterEach(() => {
    dataService.clearConnections();
    vi.useRealTimers();
  });

  function logIn(): void {
    dataService.sendToWs({ channel, data: 'login' }, true);
    sockets.last.accept();
    sockets.last.receive('accepted');
  }

  it('has stopped from the loss of the line until data arrive after the next login', () => {
    expect(priceFlow.hasStopped()).toBe(false);
    sockets.last.drop();
    expect(priceFlow.hasStopped()).toBe(true);
    logIn();
    expect([priceFlow.hasStopped(), dataService.isComplete()]).toEqual([true, false]);
    sockets.last.receive('quote');
    expect([priceFlow.hasStopped(), dataService.isComplete()]).toEqual([false, true]);
  });

  it('has stopped when a pulse stays without an answer, long before the line is given up', () => {
    vi.advanceTimersByTime(10_000);
    sockets.last.receive('pulse');
    vi.advanceTimersByTime(14_999);
    expect(priceFlow.hasStopped()).toBe(false);
    vi.advanceTimersByTime(1);
    expect(priceFlow.hasStopped()).toBe(true);
    TestBed.tick();
    expect(document.documentElement.hasAttribute('data-prices-stopped')).toBe(true);
    sockets.last.receive('quote');
    TestBed.tick();
    expect(document.documentElement.hasAttribute('data-prices-stopped')).toBe(false);
  });
});
