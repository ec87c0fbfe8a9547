import { Injectable, inject } from '@angular/core';
import { Observable, Subject, Subscription, filter, map, merge, of, switchMap, tap, timer } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { ConnectionStatus } from '@app/constants/connections';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { connectionErrorKey } from '../formatting/connection-error';
import { BrowserNetwork } from './browser-network';
import { Connection } from './connection';
import { LineMessages } from './line-messages';
import { SocketConnection } from './socket-connection';

/** Gets lost lines back: the trade session is resumed here, on the price channels the user is logged in again. */
@Injectable({ providedIn: 'root' })
export class Reconnection {
  private readonly lineMessages = inject(LineMessages);
  private readonly network = inject(BrowserNetwork);
  private readonly notificationService = inject(NotificationService);
  private readonly userState = UserState.getInstance();
  private readonly wishes = new Subject<void>();

  /** Tries to get each lost line back at once. */
  tryNow(): void {
    this.wishes.next();
  }

  /** Acts on the states of a connection for as long as the subscription lasts. */
  observeConnection(connection: Connection, socket: SocketConnection): Subscription {
    return this.settledStates(connection).subscribe(status => {
      if (status === ConnectionStatus.Connected) this.handleConnection(connection, socket);
      if (status === ConnectionStatus.Disconnected) this.handleDisconnection(connection, socket);
    });
  }

  /** A loss counts only when it lasts; one that the browser's network caused is acted on when the network is back. */
  private settledStates(connection: Connection): Observable<ConnectionStatus> {
    const settled = (status: ConnectionStatus) =>
      status === ConnectionStatus.Disconnected
        ? timer(connection.reconnectInterval).pipe(map(() => connection.status))
        : of(status);
    const isLost = () => connection.status === ConnectionStatus.Disconnected && !hasNoSession(connection);
    const wishes = this.wishes.pipe(
      filter(isLost),
      tap(() => {
        connection.allowTry();
      }),
    );
    const returns = merge(this.network.returned.pipe(filter(isLost)), wishes).pipe(map(() => connection.status));
    return merge(connection.statusStream.pipe(switchMap(settled)), returns);
  }

  private handleConnection(connection: Connection, socket: SocketConnection): void {
    if (hasNoSession(connection)) return;
    socket.awaitLogin();
    if (connection.channel === Channels.Trade) socket.send(this.lineMessages.createReconnectionRequest());
  }

  private handleDisconnection(connection: Connection, socket: SocketConnection): void {
    const { channel } = connection;
    if (hasNoSession(connection)) {
      this.reportFailure(channel, this.userState.isNativeReconnection);
      return;
    }
    if (!this.network.isOnline()) return;
    connection.noteRetry();
    if (channel !== Channels.Trade) this.reportFailure(channel, false);
    else if (connection.mayRetry) void this.resume(connection, socket);
    else this.notificationService.notify(NotificationTypes.DataServiceDisconnect, connectionErrorKey(channel));
  }

  private async resume(connection: Connection, socket: SocketConnection): Promise<void> {
    const isPrepared = await this.lineMessages.prepareReconnection();
    if (connection.status !== ConnectionStatus.Disconnected) return; // closed on purpose meanwhile
    if (isPrepared) socket.initConnection();
    else connection.noteLoss();
  }

  /** The authentication service decides whether it logs in again or gives up. */
  private reportFailure(channel: Channels, mobileDisconnect: boolean): void {
    this.notificationService.notify(NotificationTypes.FailedEstablishConnection, { channel, mobileDisconnect });
  }
}

/** Then there is nothing to resume: the user sees a message and logs in himself. */
function hasNoSession({ channel, isLoggedIn }: Connection): boolean {
  return channel === Channels.Trade && !isLoggedIn;
}
