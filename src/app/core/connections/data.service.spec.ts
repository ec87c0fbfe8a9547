/*
 * Drives DataService from outside, together with the reconnection behind it. A test registers a
 * channel with initConnection, logs in over a fake socket, then drops the line, moves the clock or
 * changes the browser's network. It judges by the sockets opened, what was sent on them, the
 * messages received and the failures announced. Clock and chance are fake, so waiting times can be
 * checked to the millisecond.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels, Protocols } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { ConnectionStatus } from '@app/constants/connections';
import { ConnectionEntry } from '../configuration/connection-list';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { CHANCE, CONSOLE, NAVIGATOR, SOCKET_FACTORY, WINDOW_EVENTS } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { SessionEndService } from '../events/session-end.service';
import { DataService } from './data.service';
import { LineMessages } from './line-messages';
import { Reconnection } from './reconnection';
import { FakeSockets } from './testing';

/**
 * Both what the price line sends as its pulse and what the tests feed back as a sign of life.
 */
const PULSE = '{"MT":0}';

/**
 * Two addresses by default, so that a change of address can be seen. They also set the limit:
 * Connection allows fewer than 2 × 2 = 4 tries in a row.
 */
function socketEntry(channel: Channels, urls = ['wss://one/x', 'wss://two/x']): ConnectionEntry {
  return { channel, urls, isSecure: true, protocol: Protocols.Websoket };
}

describe('DataService', () => {
  // A singleton that outlives the TestBed, so afterEach has to set back the fields that tests
  // change.
  const userState = UserState.getInstance();
  let dataService: DataService;
  let sockets: FakeSockets;
  let browser: EventTarget;
  let navigator: { onLine: boolean };
  let chance: number;
  let received: unknown[];
  let failures: unknown[];

  beforeEach(() => {
    // The fake database of the device goes on by `setImmediate`: stopped, it would stay locked for the next file.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    sockets = new FakeSockets();
    browser = new EventTarget();
    navigator = { onLine: true };
    // With chance 0 the waits are exactly 3000, 10,000 and 30,000 ms.
    chance = 0;
    TestBed.configureTestingModule({
      providers: [
        { provide: SOCKET_FACTORY, useValue: sockets.open },
        { provide: WINDOW_EVENTS, useValue: browser },
        { provide: NAVIGATOR, useValue: navigator },
        { provide: CHANCE, useValue: () => chance },
        { provide: CONSOLE, useValue: fakeConsole() },
      ],
    });
    dataService = TestBed.inject(DataService);
    received = [];
    failures = [];
    dataService.getResponseSteam().subscribe(item => received.push(item));
    const events = TestBed.inject(NotificationService);
    // Failures of a channel and the end of the session go into one list. An empty list therefore
    // proves that neither was announced.
    events.listen(NotificationTypes.FailedEstablishConnection, failure => failures.push(failure), true);
    events.listen(NotificationTypes.DataServiceDisconnect, reason => failures.push(reason), true);
  });

  afterEach(() => {
    // Done while the clock is still fake, before the real timers return.
    dataService.clearConnections();
    userState.appBackgroundedTime = 0;
    userState.isNativeReconnection = false;
    vi.useRealTimers();
  });

  /** Opens the channel's socket with a login and accepts it. */
  function logIn(channel: Channels) {
    // The true marks the request as a login, and only that opens the socket, so sockets.last can
    // be read no earlier than after this call.
    dataService.sendToWs({ channel, data: 'login' }, true);
    const socket = sockets.last;
    socket.accept();
    // An open socket is not yet a login: requests that wait leave only after this confirmation.
    dataService.confirmLogin(channel);
    return socket;
  }

  function send(channel: Channels, data: string, mustNotWait = false) {
    return dataService.sendToWs({ channel, data, mustNotWait });
  }

  it('opens a socket with the first login and lets other requests wait for its success', () => {
    dataService.initConnection(socketEntry(Channels.Price));
    // True means taken, not sent: the request is kept until the login succeeds. With mustNotWait
    // it is refused with false instead.
    expect(send(Channels.Price, 'early')).toBe(true);
    expect(send(Channels.Price, 'order', true)).toBe(false);
    expect(sockets.all).toEqual([]);
    dataService.sendToWs({ channel: Channels.Price, data: 'login' }, true);
    sockets.last.accept();
    // The socket is open, but 'early' still waits, because the login has not been confirmed.
    expect(sockets.last.sent).toEqual(['login']);
    dataService.confirmLogin(Channels.Price);
    send(Channels.Price, 'later');
    expect(sockets.last.sent).toEqual(['login', 'early', 'later']);
  });

  it('drops what has waited for more than half a minute', () => {
    dataService.initConnection(socketEntry(Channels.Price));
    send(Channels.Price, 'old');
    vi.advanceTimersByTime(20_000);
    send(Channels.Price, 'new');
    vi.advanceTimersByTime(10_001);
    // At the login 'old' has waited 30,001 ms and is dropped; 'new' has waited 10,001 ms and
    // leaves.
    expect(logIn(Channels.Price).sent).toEqual(['login', 'new']);
  });

  it('writes a request that has waited anew, because the session may be another one by then', () => {
    dataService.initConnection(socketEntry(Channels.Trade));
    let session = 'S1';
    // The function is called when the request leaves, not when it is handed over, so it sees S2.
    dataService.sendToWs({ channel: Channels.Trade, data: session, rewrite: () => session });
    session = 'S2';
    expect(logIn(Channels.Trade).sent).toEqual(['login', 'S2']);
  });

  it('tells whoever logs in on a channel without an address that nothing was sent', () => {
    dataService.initConnection(socketEntry(Channels.Trade, []));
    expect(dataService.sendToWs({ channel: Channels.Trade, data: 'login' }, true)).toBe(false);
  });

  it('leads every message into one stream, without empty ones', () => {
    dataService.initConnection(socketEntry(Channels.Price));
    dataService.initConnection(socketEntry(Channels.PriceMeta));
    const price = logIn(Channels.Price);
    const meta = logIn(Channels.PriceMeta);
    price.receive('a');
    // Is not passed on, so the stream holds two messages and not three.
    meta.receive('');
    meta.receive('b');
    expect(received).toEqual([
      { channel: Channels.Price, data: 'a' },
      { channel: Channels.PriceMeta, data: 'b' },
    ]);
  });

  it('receives each message once after switching between demo and live twice', () => {
    // Each round clears the connections before it registers the next address, as a switch between
    // the two environments needs. The first round has nothing to close.
    const opened = ['live', 'demo', 'live'].map(host => {
      dataService.clearConnections();
      dataService.initConnection(socketEntry(Channels.Trade, [`wss://${host}/trade`]));
      return logIn(Channels.Trade);
    });
    // The first two sockets were closed by the clearing of the round after them; the last is still
    // open.
    expect(opened.map(socket => socket.closeCode)).toEqual([1000, 1000, undefined]);
    // The closed sockets receive the answer too. If the service still listened to them, it would
    // appear three times.
    for (const socket of opened) socket.receive('answer');
    expect(received).toEqual([{ channel: Channels.Trade, data: 'answer' }]);
  });

  describe('with a price line', () => {
    beforeEach(() => {
      dataService.initConnection(socketEntry(Channels.Price));
    });

    it('sends pulses and gives up a line that answers none of them', () => {
      const socket = logIn(Channels.Price);
      // Removes the login, so that only pulses are counted from here on.
      socket.sent.length = 0;
      vi.advanceTimersByTime(30_000);
      socket.receive(PULSE);
      vi.advanceTimersByTime(30_000);
      // One pulse every ten seconds makes six in a minute. The last sign of life came at 30 s, so
      // the silence is now exactly 30 s long, which is still allowed.
      expect(socket.sent).toEqual(Array(6).fill(PULSE));
      expect(socket.closeCode).toBeUndefined();
      // At 70 s the silence is 40 s long, and the line is given up.
      vi.advanceTimersByTime(10_000);
      expect(socket.closeCode).toBe(4000);
      expect(dataService.connection(Channels.Price)?.status).toBe(ConnectionStatus.Disconnected);
    });

    it('asks for a new login after 3, 10 and then every 30 seconds, on the next address from the second time on', () => {
      const connection = dataService.connection(Channels.Price);
      // This loss follows a confirmed login. The sockets in the loop drop before theirs is
      // confirmed, so each counts as one more failed try.
      logIn(Channels.Price).drop();
      const tries = [3000, 10_000, 30_000, 30_000].map(waitMs => {
        // Stops one millisecond before the wait is over, to show that no request for a login comes
        // too early.
        vi.advanceTimersByTime(waitMs - 1);
        const early = failures.length;
        vi.advanceTimersByTime(1);
        // On a price line the service only announces that a login is needed; the test sends it in
        // place of the listener.
        dataService.sendToWs({ channel: Channels.Price, data: 'login' }, true);
        sockets.last.drop();
        return [early, failures.length, sockets.last.address, connection?.connectionAttempts];
      });
      // The first try goes back to the lost address, and from the second on the addresses
      // alternate. The wait stays at the longest step, 30 s, from the third try on.
      expect(tries).toEqual([
        [0, 1, 'wss://one/x', 1],
        [1, 2, 'wss://two/x', 2],
        [2, 3, 'wss://one/x', 3],
        [3, 4, 'wss://two/x', 4],
      ]);
      expect(failures[0]).toEqual({ channel: Channels.Price, mobileDisconnect: false });
      // Five sockets were lost, but only the one that had a login counts as a disconnection.
      expect(connection?.numberOfDisconnections).toBe(1);
      logIn(Channels.Price);
      expect(connection).toMatchObject({ connectionAttempts: 0, numberOfDisconnections: 0 });
    });

    it('spreads each wait by up to half, so that not all customers come back at once', () => {
      chance = 0.99;
      logIn(Channels.Price).drop();
      // The wait is 3000 × (1 + 0.5 × 0.99) = 4485 ms, so nothing may happen at 4484.
      vi.advanceTimersByTime(4484);
      expect(failures).toEqual([]);
      vi.advanceTimersByTime(1);
      expect(failures).toHaveLength(1);
    });

    it('waits longer each time for a line that dies after its login, until one has lasted for half a minute', () => {
      // Each number is how long a login lasts before its line drops. Logins of less than 30 s add
      // to the tries in a row, so the waits climb to 30 s. The one of 30,000 ms sets the count
      // back, so its own loss waits 3 s again and the next one 10 s.
      const waits = [0, 5000, 29_999, 5000, 30_000, 0].map(lastedMs => {
        const socket = logIn(Channels.Price);
        vi.advanceTimersByTime(lastedMs / 2);
        // A sign of life halfway through, so that the loss comes from the drop and not from
        // silence.
        socket.receive(PULSE);
        vi.advanceTimersByTime(lastedMs / 2);
        socket.drop();
        const start = Date.now();
        const { length } = failures;
        // Steps of 500 ms divide all the waits evenly, so the time measured is exact.
        while (failures.length === length) vi.advanceTimersByTime(500);
        return Date.now() - start;
      });
      expect(waits).toEqual([3000, 10_000, 30_000, 30_000, 3000, 10_000]);
    });

    it('forgets a loss when the line is back before anybody acted on it', () => {
      logIn(Channels.Price).drop();
      // One millisecond is left of the first wait. The new login must cancel it, or a failure
      // would be announced although the line is there.
      vi.advanceTimersByTime(2999);
      logIn(Channels.Price);
      vi.advanceTimersByTime(9000);
      expect(failures).toEqual([]);
    });

    it('tries every address for the first login, and each only for its share of the time', () => {
      dataService.sendToWs({ channel: Channels.Price, data: 'login' }, true);
      // The first address does not answer within 7.5 s, so the second is opened. All this belongs
      // to one first login, and no failure is announced.
      vi.advanceTimersByTime(7500);
      expect(sockets.all.map(socket => socket.address)).toEqual(['wss://one/x', 'wss://two/x']);
      sockets.last.accept();
      // The login goes out on the address that answered in the end.
      expect(sockets.last.sent).toEqual(['login']);
      expect(failures).toEqual([]);
    });

    it('gives up a line on which the login stays without an answer', () => {
      dataService.sendToWs({ channel: Channels.Price, data: 'login' }, true);
      sockets.last.accept();
      // The socket has opened, so here it is the missing confirmation that ends the line after 15
      // s.
      vi.advanceTimersByTime(15_000);
      expect(sockets.last.closeCode).toBe(4000);
      // From then on it is treated like any lost line, with the first wait of 3 s.
      vi.advanceTimersByTime(3000);
      expect(failures).toEqual([{ channel: Channels.Price, mobileDisconnect: false }]);
    });

    it('survives an address that the browser refuses', () => {
      // Makes the first opening throw, as a browser's WebSocket does with an address it cannot
      // read. The mock works once, so the second address opens normally.
      vi.spyOn(sockets.all, 'push').mockImplementationOnce(() => {
        throw new SyntaxError('no address');
      });
      dataService.sendToWs({ channel: Channels.Price, data: 'login' }, true);
      // Moves the clock by nothing: the next address follows without a wait.
      vi.advanceTimersByTime(0);
      expect(sockets.last.address).toBe('wss://two/x');
    });

    it('neither tries nor counts while the browser is offline, and goes on as soon as it is back', () => {
      const socket = logIn(Channels.Price);
      browser.dispatchEvent(new Event('offline'));
      // A minute of silence would end the line if the browser were online; offline, it is no sign
      // of a fault.
      vi.advanceTimersByTime(60_000);
      expect(socket.closeCode).toBeUndefined();
      socket.drop();
      vi.advanceTimersByTime(600_000);
      expect(failures).toEqual([]);
      // The drop while offline is not counted, so a long time without a network does not use up
      // the tries.
      expect(dataService.connection(Channels.Price)).toMatchObject({
        connectionAttempts: 0,
        numberOfDisconnections: 0,
      });
      browser.dispatchEvent(new Event('online'));
      // Comes with the event itself; the clock has not moved since.
      expect(failures).toHaveLength(1);
    });

    // Gives each way to close on purpose with the close code and the counters it leaves behind.
    // Only the call with true as second argument keeps the counters.
    it.each([
      ['disconnectAll', () => dataService.disconnectAll(), 1000, { connectionAttempts: 0, activeURLIndex: 0 }],
      [
        'unsubscribeWsConnections',
        () => dataService.unsubscribeWsConnections([Channels.Price]),
        4000,
        { connectionAttempts: 0, activeURLIndex: 0 },
      ],
      [
        'unsubscribeWsConnections that keeps the counters',
        () => dataService.unsubscribeWsConnections([Channels.Price], true),
        4000,
        { connectionAttempts: 3, activeURLIndex: 1 },
      ],
    ])('%s closes the socket without getting it back', (_name, close, closeCode, state) => {
      const socket = logIn(Channels.Price);
      // Sets counters other than zero, so that it shows whether closing resets them.
      Object.assign(dataService.connection(Channels.Price) ?? {}, { connectionAttempts: 3, activeURLIndex: 1 });
      close();
      // The socket reports its end after it was closed on purpose. That must not look like a loss,
      // or a retry would follow.
      socket.drop();
      vi.advanceTimersByTime(600_000);
      expect(socket.closeCode).toBe(closeCode);
      expect(sockets.all).toHaveLength(1);
      expect(failures).toEqual([]);
      expect(dataService.connection(Channels.Price)).toMatchObject({ ...state, status: ConnectionStatus.Initiate });
    });

    it('keeps nothing for the next user', async () => {
      // Leaves both a pending retry and a waiting request behind for the end of the session to
      // remove.
      logIn(Channels.Price).drop();
      send(Channels.Price, 'of the first user');
      await TestBed.inject(SessionEndService).endSession();
      // Logging in again on the same channel sends nothing but the login.
      expect(logIn(Channels.Price).sent).toEqual(['login']);
    });
  });

  describe('with a trade line', () => {
    beforeEach(() => {
      const lineMessages = TestBed.inject(LineMessages);
      // Fixed texts stand in for the real messages, so the tests can tell the resume request from
      // others without a real session.
      vi.spyOn(lineMessages, 'createReconnectionRequest').mockReturnValue('resume');
      vi.spyOn(lineMessages, 'createPulse').mockReturnValue('pulse');
      dataService.initConnection(socketEntry(Channels.Trade));
    });

    it('resumes the session on a new socket before anything else leaves', async () => {
      logIn(Channels.Trade).drop();
      send(Channels.Trade, 'inquiry');
      // The async form lets promises settle between timers; the line is prepared through a promise
      // before its socket opens.
      await vi.advanceTimersByTimeAsync(3000);
      expect(sockets.all).toHaveLength(2);
      sockets.last.accept();
      // The inquiry waits here as well: a socket that is open but not resumed carries only the
      // resume request.
      expect(sockets.last.sent).toEqual(['resume']);
      dataService.confirmLogin(Channels.Trade);
      expect(sockets.last.sent).toEqual(['resume', 'inquiry']);
      // A trade line with a session is resumed by the service itself, so no new login is asked
      // for.
      expect(failures).toEqual([]);
    });

    it('keeps the session through quick losses when there is only one address', async () => {
      // Replaces the entry of beforeEach. With one address the limit is 2 tries, which four losses
      // would exceed if logins did not set the count back.
      dataService.initConnection(socketEntry(Channels.Trade, ['wss://one/x']));
      logIn(Channels.Trade).drop();
      // The waits still grow, because logins that do not last count as tries for the waiting time,
      // though not for the limit.
      for (const waitMs of [3000, 10_000, 30_000, 30_000]) {
        await vi.advanceTimersByTimeAsync(waitMs);
        sockets.last.accept();
        dataService.confirmLogin(Channels.Trade);
        sockets.last.drop();
      }
      expect(failures).toEqual([]);
      expect(sockets.all).toHaveLength(5);
    });

    it('waits for a living access token before it opens the socket in the REST form', async () => {
      // The first answer says that the line cannot be resumed yet, so the try ends without a
      // socket and the next one comes after 10 s, as after any failed try.
      const prepare = vi.spyOn(TestBed.inject(LineMessages), 'prepareReconnection').mockResolvedValueOnce(false);
      logIn(Channels.Trade).drop();
      await vi.advanceTimersByTimeAsync(3000);
      expect(sockets.all).toHaveLength(1);
      prepare.mockResolvedValueOnce(true);
      await vi.advanceTimersByTimeAsync(10_000);
      expect(sockets.all).toHaveLength(2);
    });

    it('ends the session when no try succeeds', async () => {
      logIn(Channels.Trade).drop();
      // Three tries open a socket and fail. The fourth would bring the count to 4, the limit for
      // two addresses, so after its wait the session ends instead.
      for (const waitMs of [3000, 10_000, 30_000]) {
        await vi.advanceTimersByTimeAsync(waitMs);
        sockets.last.drop();
      }
      expect(failures).toEqual([]);
      await vi.advanceTimersByTimeAsync(30_000);
      expect(failures).toEqual(['TRADE_CONN_FAILURE']);
      // The first login and three tries; the fourth opens nothing.
      expect(sockets.all).toHaveLength(4);
    });

    it('tries at once for who asks for it, as often as he likes', async () => {
      logIn(Channels.Trade).drop();
      // Six presses exceed the limit of 4. Each press first caps the count at 2, so the try makes
      // it 3 and never ends the session.
      for (let press = 1; press <= 6; press++) {
        TestBed.inject(Reconnection).tryNow();
        // Lets the preparation settle without any waiting time passing.
        await vi.advanceTimersByTimeAsync(0);
        expect(sockets.all).toHaveLength(press + 1);
        sockets.last.drop();
      }
      expect(failures).toEqual([]);
    });

    it.each([false, true])('reports a failure when there is no session to resume (phone: %s)', isNativeReconnection => {
      userState.isNativeReconnection = isNativeReconnection;
      // The login is sent but not confirmed, so there is no session to resume and a new login has
      // to be asked for. The flag of the user state comes back as mobileDisconnect.
      dataService.sendToWs({ channel: Channels.Trade, data: 'login' }, true);
      sockets.last.accept();
      sockets.last.drop();
      vi.advanceTimersByTime(3000);
      expect(failures).toEqual([{ channel: Channels.Trade, mobileDisconnect: isNativeReconnection }]);
    });
  });

  describe('the check of all connections', () => {
    it('fails without connections and for a channel without an address', () => {
      // No connections at all count as not connected.
      expect(dataService.checkAllConnectionsConnectedState()).toBe(false);
      dataService.initConnection(socketEntry(Channels.Price, []));
      expect(dataService.checkAllConnectionsConnectedState()).toBe(false);
    });

    it('leaves the trade line out when asked, and never misses a pulse of an HTTP service', () => {
      // An HTTP service counts as connected without a login and without a pulse, though it has
      // never been heard.
      dataService.initConnection({ ...socketEntry(Channels.BackOfficeApi), protocol: Protocols.Http });
      dataService.initConnection(socketEntry(Channels.Trade));
      expect(dataService.checkAllConnectionsConnectedState()).toBe(false);
      // The first argument turns the pulse check on, the second leaves out the trade line, which
      // is not connected here.
      expect(dataService.checkAllConnectionsConnectedState(true, true)).toBe(true);
    });

    // Both limits may be reached but not passed: 30,000 ms of silence and 15,000 ms in the
    // background still count as connected, one millisecond more does not.
    it.each([
      ['a pulse of just now', 0, 0, true],
      ['a pulse as old as the interval', 30_000, 0, true],
      ['an older pulse', 30_001, 0, false],
      ['an app that was away for 15 s', 0, 15_000, true],
      ['an app that was away for longer', 0, 15_001, false],
    ])('with the pulse check takes %s into account', (_name, pulseAge, backgroundAge, expected) => {
      dataService.initConnection(socketEntry(Channels.Price));
      logIn(Channels.Price);
      Object.assign(dataService.connection(Channels.Price) ?? {}, { lastPulseTime: Date.now() - pulseAge });
      // An age of 0 stays 0, which means that the app is in front.
      userState.appBackgroundedTime = backgroundAge && Date.now() - backgroundAge;
      expect(dataService.checkAllConnectionsConnectedState(true)).toBe(expected);
      // Without the pulse check only the status of the line counts, so even the old pulses pass.
      expect(dataService.checkAllConnectionsConnectedState()).toBe(true);
    });
  });
});
