import { Injectable } from '@angular/core';
import { BehaviorSubject, Subscription, merge, skip } from 'rxjs';
import { PayloadOf } from './notification-payloads';
import { NotificationTypes } from './notification-types';

type Listener<K extends NotificationTypes> = (payload: PayloadOf<K> | null) => void;
type Channel = BehaviorSubject<unknown>;

/** Carries events between parts that don't know each other. Each key keeps its latest payload for later listeners. */
@Injectable({ providedIn: 'root' })
export class NotificationService {
  private readonly channels = new Map<NotificationTypes, Channel>();
  private readonly standing = new Set<() => void>();

  notify<K extends NotificationTypes>(type: K, payload?: PayloadOf<K>): void {
    this.channelOf(type).next(payload ?? null);
  }

  /**
   * Calls back with the latest payload (null when there is none) and with every later one. `skipLatest` leaves out the
   * first values; a list of n keys starts with n of them, so pass n as `count`. A reset of the bus ends the listening.
   */
  listen<K extends NotificationTypes>(
    types: K | readonly K[],
    callback: Listener<K>,
    skipLatest = false,
    count = 1,
  ): Subscription {
    return merge(...[types].flat().map(type => this.channelOf(type)))
      .pipe(skip(skipLatest ? count : 0))
      .subscribe(payload => {
        callback(payload as PayloadOf<K> | null);
      });
  }

  /** Listens like `listen`, and again after every reset: for services that live as long as the page. */
  listenAlways<K extends NotificationTypes>(type: K, callback: Listener<K>, skipLatest = false): Subscription {
    let current = this.listen(type, callback, skipLatest);
    const listenAgain = () => (current = this.listen(type, callback, skipLatest));
    this.standing.add(listenAgain);
    return new Subscription(() => {
      this.standing.delete(listenAgain);
      current.unsubscribe();
    });
  }

  /** Forgets every payload and detaches every listener; whoever needs events after this listens again. */
  unsubscribeNotifications(): void {
    this.channels.clear();
    for (const listenAgain of this.standing) listenAgain();
  }

  private channelOf(type: NotificationTypes): Channel {
    const channel = this.channels.get(type) ?? new BehaviorSubject<unknown>(null);
    this.channels.set(type, channel);
    return channel;
  }
}
