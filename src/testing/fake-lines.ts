import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Channels, Protocols } from '@protocol/codes/connections';
import { DataService } from '@app/core/connections/data.service';
import { FakeSockets } from '@app/core/connections/testing';
import { CONSOLE, SOCKET_FACTORY } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';

/** Lines of these channels, anew for each test, which is their other side and moves their timers. */
export function useFakeLines(channels: readonly Channels[], providers: readonly Provider[] = []): FakeSockets {
  const sockets = new FakeSockets();

  beforeEach(() => {
    // The fake database of the device goes on by `setImmediate`: stopped, it would stay locked for the next file.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    sockets.all.length = 0;
    TestBed.configureTestingModule({
      providers: [
        { provide: SOCKET_FACTORY, useValue: sockets.open },
        { provide: CONSOLE, useValue: fakeConsole() },
        ...providers,
      ],
    });
    for (const channel of channels) {
      const line = { channel, urls: ['wss://one'], isSecure: true, protocol: Protocols.Websoket };
      TestBed.inject(DataService).initConnection(line);
    }
  });

  afterEach(() => {
    TestBed.inject(DataService).clearConnections();
    vi.useRealTimers();
  });

  return sockets;
}
