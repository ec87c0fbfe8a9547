import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { DataService } from '../connections/data.service';
import { PriceFlow } from './price-flow.service';
import { useFakeLines } from '../../../testing/fake-lines';

describe('PriceFlow', () => {
  const channel = Channels.Price;
  const sockets = useFakeLines([channel]);
  let dataService: DataService;
  let priceFlow: PriceFlow;

  beforeEach(() => {
    dataService = TestBed.inject(DataService);
    priceFlow = TestBed.inject(PriceFlow);
    dataService.getResponseSteam().subscribe(({ data }) => {
      if (data === 'accepted') dataService.confirmLogin(channel);
    });
    logIn();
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
