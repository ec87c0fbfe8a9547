import { Injectable } from '@angular/core';
import { BehaviorSubject, Subscription, merge, skip } from 'rxjs';
import { PayloadOf } from './notification-payloads';
import { NotificationTypes } from './notification-types';

type Listener<K extends NotificationTypes> = (payload: PayloadOf<K> | null) => void;
type Channel = BehaviorSubject<unknown>;

/** Carries events between parts that don't know each other. Each key keeps its latest payload for later listeners. */
@Injectable({ providedIn: 'root' })
export class NotificationService {
  private channels = createChannels();
  private readonly standing = new Set<() => void>();

  notify<K extends NotificationTypes>(type: K, payload?: PayloadOf<K>): void {
    this.channels.get(type)?.next(payload ?? null);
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
    return merge(...this.channelsOf(types))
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
    this.channels = createChannels();
    for (const listenAgain of this.standing) listenAgain();
  }

  private channelsOf(types: NotificationTypes | readonly NotificationTypes[]): Channel[] {
    return [types].flat().flatMap(type => this.channels.get(type) ?? []);
  }
}

function createChannels(): Map<NotificationTypes, Channel> {
  const keys = Object.values(NotificationTypes).filter(key => typeof key === 'number');
  return new Map(keys.map(key => [key, new BehaviorSubject<unknown>(null)]));
}
