/*
 * Runs DataService over real WebSocket connections to a simulated brokerage and checks what
 * arrives after a line breaks. The trade channel is set up and logged in before each test; one
 * test adds the price channel. Both then cut a line through breakLine and wait for a message that
 * comes after the status is Connected again. The streams of DataService do not replay, so a
 * promise for a message or status has to exist before the action that causes it.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, filter, map } from 'rxjs';
import { WebSocket as NodeSocket } from 'ws';
import { Channels, Protocols } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readTradeAnswer, writeTradeRequest } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeAuthRequestTypes } from '@protocol/trade/message-types';
import { UserState } from '@auth/user-state';
import { ConnectionStatus } from '@app/constants/connections';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { hashText } from '../formatting/password-hash';
import { CHANCE, CONSOLE, SOCKET_FACTORY } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { PriceAuthHandlerService } from '../price/login/price-auth-handler.service';
import { PriceService } from '../price/price.service';
import { ConnectionState, DataService } from './data.service';
import { useBrokerage } from '../../../testing/brokerage-process';

const QUOTE = `"MT":${PriceMessageTypes.SnapshotSymbol}`;

/** The lines against the simulated brokerage, on real sockets. */
describe('Connections to the brokerage', () => {
  const userState = UserState.getInstance();
  const brokerage = useBrokerage();
  let dataService: DataService;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: CHANCE, useValue: () => 0 },
        { provide: SOCKET_FACTORY, useValue: (address: string) => new NodeSocket(address) },
      ],
    });
    dataService = TestBed.inject(DataService);
    connect(Channels.Trade, 'trade');
    await logInToTrade();
  });

  afterEach(() => {
    dataService.disconnectAll();
    // The user state is a singleton outside TestBed, so a new test module alone would not reset
    // it.
    userState.clearInstance(true);
  });

  function connect(channel: Channels, path: string): void {
    dataService.initConnection({
      channel,
      urls: [`ws://${brokerage.host}/${path}`],
      isSecure: true,
      protocol: Protocols.Websoket,
    });
  }

  // Subscribes at the call, not when awaited. The default empty part is contained in every text,
  // so any message of the channel will do.
  function nextMessage(channel: Channels, part = ''): Promise<string> {
    const texts = dataService.getResponseSteam().pipe(
      filter(item => item.channel === channel && item.data.includes(part)),
      map(({ data }) => data),
    );
    return firstValueFrom(texts);
  }

  function lineIsBack(channel: Channels): Promise<unknown> {
    const isOpen = (state: ConnectionState) => state.channel === channel && state.value === ConnectionStatus.Connected;
    return firstValueFrom(dataService.statusStream$.pipe(filter(isOpen)));
  }

  async function logInToTrade(): Promise<void> {
    const header = { messageGroup: TradeMetaGroups.Authentication, messageType: TradeAuthRequestTypes.AuthNormal };
    const loginPassword = await hashText('Demo1234', 'ABCDEFGH');
    // Made before the request leaves, or a quick answer could be missed.
    const answer = nextMessage(Channels.Trade);
    const data = writeTradeRequest({ ...header, loginName: 'sara' }, { loginPassword, isPasswordHashed: 1 });
    // The flag marks a login message: it opens the socket, where an ordinary request would wait
    // for a login.
    dataService.sendToWs({ channel: Channels.Trade, data }, true);
    const read = readTradeAnswer(await answer);
    if (!read.ok) throw new Error(read.reason);
    // The session id comes from the header and is spread last, so it wins over a field of that
    // name in the data.
    userState.setTadeValues({ ...read.data, SESN_ID: read.header.sessionId });
    // Until this call the socket is not ready and ordinary requests stay queued.
    dataService.confirmLogin(Channels.Trade);
  }

  /** Breaks the line on the other side and lets the wait before the first try pass. */
  async function breakLine(channel: Channels): Promise<void> {
    // Only intervals are faked, and before the drop, so that one started by the loss obeys the
    // manual clock. Timeouts and socket traffic go on in real time.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const states = dataService.statusStream$.pipe(filter(({ value }) => value === ConnectionStatus.Disconnected));
    const lost = firstValueFrom(states);
    await brokerage.control('drop', { user: 'sara', channel: Channels[channel] });
    await lost;
    vi.advanceTimersByTime(3000);
    vi.useRealTimers();
  }

  it('bring quotes, and bring them again after the line was lost', async () => {
    connect(Channels.Price, 'price');
    const handler = TestBed.inject(PriceAuthHandlerService);
    TestBed.inject(NotificationService).listen(
      NotificationTypes.FailedEstablishConnection,
      () => handler.authenticateConnection().subscribe(),
      true,
    );
    const subscription = { exgSym: ['NSDQ', 'ACME'] } as const;
    // Asked for before the price login, while the answer is awaited after it.
    TestBed.inject(PriceService).sendToPrice(true, Channels.Price, subscription, PriceMessageTypes.SnapshotSymbol);
    const firstQuote = nextMessage(Channels.Price, QUOTE);
    expect(await firstValueFrom(handler.authenticateConnection())).toMatchObject({ authenticated: true });
    expect(await firstQuote).toContain('NSDQ|ACME');
    // Listens for quotes only once the line is back, so one from the first line cannot satisfy the
    // check.
    const nextQuote = lineIsBack(Channels.Price).then(() => nextMessage(Channels.Price, QUOTE));
    await breakLine(Channels.Price);
    expect(await nextQuote).toContain('NSDQ|ACME');
  });

  it('resume the trade session', async () => {
    // Takes the first trade message after the reconnection, whatever its type; the check below
    // then decides.
    const answer = lineIsBack(Channels.Trade).then(() => nextMessage(Channels.Trade));
    await breakLine(Channels.Trade);
    const read = readTradeAnswer(await answer);
    expect(read).toMatchObject({ header: { messageType: 116, responseStatus: 1 } });
  });
});
