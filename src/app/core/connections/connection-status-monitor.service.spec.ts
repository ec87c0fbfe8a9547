/*
 * Follows the indicator through the texts it shows, with fake sockets, a fake fetch and an event
 * target in place of the window. The first test changes the browser's network and a price line,
 * the second lets the heartbeat fail and recover. The indicator emits from an effect, so a change
 * shows up only after a tick.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels, Protocols } from '@protocol/codes/connections';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE, FETCH, NAVIGATOR, SOCKET_FACTORY, WINDOW_EVENTS } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { ConnectionServiceOptionsToken } from './connection-service-options';
import { ConnectionStatusMonitorService } from './connection-status-monitor.service';
import { DataService } from './data.service';
import { FakeSockets } from './testing';

describe('ConnectionStatusMonitorService', () => {
  const sockets = new FakeSockets();
  const browser = new EventTarget();
  const fetch = vi.fn();
  let shown: string[];

  // Without options enableHeartbeat is undefined, so no request is made. The options have to be
  // provided before the service is created, because its constructor starts the heartbeat.
  function start(options: object = {}): void {
    TestBed.configureTestingModule({
      providers: [
        { provide: SOCKET_FACTORY, useValue: sockets.open },
        { provide: WINDOW_EVENTS, useValue: browser },
        { provide: NAVIGATOR, useValue: { onLine: true } },
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: FETCH, useValue: fetch },
        { provide: LocalizationService, useValue: { language: { ONLINE: 'Online', OFFLINE: 'Offline' } } },
        { provide: ConnectionServiceOptionsToken, useValue: options },
      ],
    });
    shown = [];
    TestBed.inject(ConnectionStatusMonitorService)
      .status()
      .subscribe(({ statusText }) => shown.push(statusText));
    TestBed.tick();
  }

  // Ticks after each action on its own; two changes before one tick would merge, and an Offline
  // between them would not be seen.
  function change(action: () => void): void {
    action();
    TestBed.tick();
  }

  it('is online while the browser is, and every channel with a login has its line', () => {
    start();
    const dataService = TestBed.inject(DataService);
    const channel = Channels.Price;
    dataService.initConnection({ channel, urls: ['wss://one'], isSecure: true, protocol: Protocols.Websoket });
    change(() => browser.dispatchEvent(new Event('offline')));
    change(() => browser.dispatchEvent(new Event('online')));
    dataService.sendToWs({ channel, data: 'login' }, true);
    sockets.last.accept();
    change(() => dataService.confirmLogin(channel));
    change(() => sockets.last.drop());
    change(() => dataService.disconnectAll());
    // The first Online comes without any login, as no channel is owed a line yet. The login itself
    // changes nothing. The drop shows Offline, and disconnectAll leads back to Online because
    // nobody is logged in any more.
    expect(shown).toEqual(['Online', 'Offline', 'Online', 'Offline', 'Online']);
  });

  it('finds out with its heartbeat that a network leads nowhere', async () => {
    // The clock must be fake before start, or the heartbeat would set its timers on the real one.
    vi.useFakeTimers();
    fetch.mockRejectedValueOnce(new TypeError('no route')).mockResolvedValue(new Response());
    start({
      enableHeartbeat: true,
      heartbeatUrl: 'x',
      heartbeatInterval: 5,
      heartbeatRetryInterval: 9,
      requestMethod: 'head',
    });
    // The first request fails at once and the retry is due after 9 ms. At 8 ms the failure still
    // stands, and one more millisecond brings the answer.
    await vi.advanceTimersByTimeAsync(8);
    // Changes nothing itself; it only runs the tick that lets the indicator emit.
    change(() => undefined);
    await vi.advanceTimersByTimeAsync(1);
    change(() => undefined);
    vi.useRealTimers();
    expect(shown).toEqual(['Online', 'Offline', 'Online']);
  });
});
