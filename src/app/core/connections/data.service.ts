import { Injectable, computed, inject, signal } from '@angular/core';
import { Observable, Subject, Subscription } from 'rxjs';
import { Channels, Protocols } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { ConnectionStatus } from '@app/constants/connections';
import { CacheService } from '../cache/cache.service';
import { NetworkRequest } from '../cache/network-db-controller';
import { ConnectionEntry } from '../configuration/connection-list';
import { LoggerService } from '../logging/logger.service';
import { CHANCE, CLOCK, SOCKET_FACTORY } from '../platform/browser';
import { SessionEndService } from '../events/session-end.service';
import { AcceptedLogins } from './accepted-logins';
import { BrowserNetwork } from './browser-network';
import { Connection, ConnectionData } from './connection';
import { findDisconnection } from './connection-check';
import { HttpAnswer, HttpRequestDescriptor, HttpRequests } from './http-requests';
import { LineMessages } from './line-messages';
import { Reconnection } from './reconnection';
import { SocketConnection } from './socket-connection';
import { WaitingRequests } from './waiting-requests';

export interface ConnectionState {
  readonly channel: Channels;
  readonly value: ConnectionStatus;
}

export interface SocketRequest extends NetworkRequest {
  /** For requests that do harm when they leave late: without a line they are refused. */
  readonly mustNotWait?: boolean;
  /** Writes the text anew when it leaves after a wait: the session that it names may be another one by then. */
  readonly rewrite?: () => string;
}

/** A channel of the connection list. Without an address it has no connection. */
interface Line {
  readonly connection?: Connection;
  readonly socket?: SocketConnection;
  readonly streams: Subscription;
}

/** Owns every connection to the back ends: sends requests, and leads what arrives into one stream. */
@Injectable({ providedIn: 'root' })
export class DataService {
  private readonly chance = inject(CHANCE);
  private readonly clock = inject(CLOCK);
  private readonly httpRequests = inject(HttpRequests);
  private readonly lineMessages = inject(LineMessages);
  private readonly loggerService = inject(LoggerService);
  private readonly network = inject(BrowserNetwork);
  private readonly openSocket = inject(SOCKET_FACTORY);
  private readonly reconnection = inject(Reconnection);
  private readonly userState = UserState.getInstance();

  private readonly responses = new Subject<ConnectionData>();
  private readonly states = new Subject<ConnectionState>();
  private readonly logins = inject(AcceptedLogins).channels;
  private readonly lines = signal<ReadonlyMap<Channels, Line>>(new Map());
  private readonly waiting = new Map<Channels, WaitingRequests>();

  readonly statusStream$: Observable<ConnectionState> = this.states.asObservable();
  /** Emits a channel each time a login on it has been accepted, also when a lost line is back. */
  readonly loggedIn$: Observable<Channels> = this.logins.asObservable();
  /** False while a channel on which the user is logged in has no line, or one on which nothing arrives. */
  readonly isComplete = computed(() =>
    [...this.lines().values()].every(
      ({ connection }) =>
        !connection?.isLoggedIn || (connection.status === ConnectionStatus.Connected && !connection.isSilent),
    ),
  );

  constructor() {
    inject(CacheService).connectNetwork((request, isAuthentication) => {
      this.sendToWs(request, isAuthentication);
    });
    // In the same turn as the stores are emptied, so that nothing of the user who leaves fills them again.
    inject(SessionEndService).onEnd(() => {
      this.disconnectAll();
    });
  }

  /** Takes a channel into the connection list, in place of what stood there. Its socket opens with the first login. */
  initConnection(entry: ConnectionEntry): void {
    const { channel } = entry;
    this.drop(channel);
    const line = entry.urls.length ? this.createLine(entry) : { streams: Subscription.EMPTY };
    this.lines.update(lines => new Map(lines).set(channel, line));
  }

  /** Closes every line on purpose and forgets the connection list. */
  clearConnections(): void {
    for (const channel of this.lines().keys()) this.drop(channel);
    this.lines.set(new Map());
    this.waiting.clear();
  }

  connection(channel: Channels): Connection | undefined {
    return this.lines().get(channel)?.connection;
  }

  /**
   * Sends a text on the socket of its channel. Messages of a login open the socket; all others need a login and wait
   * for it, at most half a minute. False: nothing was sent, and nothing waits.
   */
  sendToWs(request: SocketRequest, isAuthentication = false): boolean {
    const { channel, data, mustNotWait = false, rewrite = () => data } = request;
    const socket = this.lines().get(channel)?.socket;
    if (isAuthentication) {
      socket?.sendAuthentication(data);
      return socket !== undefined;
    }
    if (socket?.isReady) socket.send(data);
    else if (mustNotWait) return false;
    else this.waitingOn(channel).add(rewrite, this.clock.now());
    return true;
  }

  /** The second argument has no meaning: every caller passes false. */
  sendAjaxRequest(request: HttpRequestDescriptor, _flag?: boolean): Promise<HttpAnswer> {
    return this.httpRequests.send(request);
  }

  getResponseSteam(): Observable<ConnectionData> {
    return this.responses.asObservable();
  }

  /** To be called when the other side has accepted a login on the channel: from now on any request may leave. */
  confirmLogin(channel: Channels): void {
    const { connection, socket } = this.lines().get(channel) ?? {};
    if (!connection || !socket?.stream?.isOpen) return;
    socket.accept();
    connection.noteLogin();
    if (channel !== Channels.Price) connection.noteData(); // prices follow unasked, anything else only when it is needed
    this.logins.next(channel);
    for (const text of this.waitingOn(channel).take(this.clock.now())) socket.send(text);
  }

  /** A login on the channel has been accepted, and its line is open. */
  isReady(channel: Channels): boolean {
    return !!this.lines().get(channel)?.socket?.isReady;
  }

  checkAllConnectionsConnectedState(checkPulse = false, skipTrade = false): boolean {
    const { appBackgroundedTime } = this.userState;
    const pulseCheck = checkPulse ? { now: this.clock.now(), appBackgroundedTime } : null;
    const lines = [...this.lines()].filter(([channel]) => !skipTrade || channel !== Channels.Trade);
    for (const [channel, { connection }] of lines) {
      const disconnection = findDisconnection(channel, connection, pulseCheck);
      if (disconnection === null) continue;
      this.loggerService.logDebug(disconnection, 'DataService');
      return false;
    }
    return this.lines().size > 0;
  }

  /** Closes sockets that are to be opened anew. `keep` leaves their counters and addresses as they are. */
  unsubscribeWsConnections(channels: readonly Channels[], keep = false): void {
    for (const channel of channels) this.close(channel, { endsSession: false, keep });
  }

  /** Closes every socket, and with the trade socket the user's session. */
  disconnectAll(): void {
    for (const channel of this.lines().keys()) this.close(channel);
    this.waiting.clear();
  }

  private createLine(entry: ConnectionEntry): Line {
    const connection = new Connection(entry.channel, entry.urls.length, this.clock, this.chance);
    const streams = this.updateResponseStream(connection);
    if (entry.protocol === Protocols.Http) {
      connection.pulseInterval = Infinity; // no line is kept open that could fall silent
      connection.changeStatus(ConnectionStatus.Connected);
      return { connection, streams };
    }
    const socket = new SocketConnection(entry, connection, {
      openSocket: this.openSocket,
      now: () => this.clock.now(),
      isOnline: () => this.network.isOnline(),
      createPulse: () => this.lineMessages.createPulse(entry.channel),
    });
    streams.add(this.reconnection.observeConnection(connection, socket));
    return { connection, socket, streams };
  }

  /** Leads what a connection receives, and its states, into the streams that everyone reads. */
  private updateResponseStream({ channel, dataStream, statusStream }: Connection): Subscription {
    const streams = dataStream.subscribe(item => {
      if (item.data) this.responses.next(item);
    });
    const states = statusStream.subscribe(value => {
      this.states.next({ channel, value });
    });
    streams.add(states);
    return streams;
  }

  private drop(channel: Channels): void {
    this.close(channel);
    this.lines().get(channel)?.streams.unsubscribe();
  }

  private close(channel: Channels, { endsSession = true, keep = false } = {}): void {
    const { connection, socket } = this.lines().get(channel) ?? {};
    if (!connection || !socket) return;
    socket.disconnect(endsSession);
    connection.end(keep);
  }

  private waitingOn(channel: Channels): WaitingRequests {
    const known = this.waiting.get(channel);
    if (known) return known;
    const requests = new WaitingRequests();
    this.waiting.set(channel, requests);
    return requests;
  }
}
