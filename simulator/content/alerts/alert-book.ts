/*
 * Keeps customers' alerts and the notifications these produced, in two maps that draw their ids
 * from one counter. Changes replace an entry by a new object instead of writing to it, so lists
 * and snapshots handed out earlier stay as they were. Methods that take a user id treat another
 * customer's entry like one that does not exist. `close()` and `notify()` check no owner and are
 * meant for code that works across customers.
 */
import type { Clock } from '../../clock/clock';
import type { SavedPart } from '../../server/environment';
import type { Alert, AlertDraft, AlertNotification } from './alert';

/** What triggered for a customer: the oldest go first. */
const KEPT_NOTIFICATIONS = 500;

interface SavedAlerts {
  readonly lastId: number;
  readonly alerts: readonly Alert[];
  readonly notifications: readonly AlertNotification[];
}

/** Alerts of all customers and what they triggered. Everybody reaches only his own. */
export class AlertBook implements SavedPart {
  private readonly alerts = new Map<string, Alert>();
  private readonly notifications = new Map<string, AlertNotification>();
  private lastId = 0;

  constructor(private readonly clock: Clock) {}

  get active(): readonly Alert[] {
    return [...this.alerts.values()].filter(alert => alert.active);
  }

  /** In the order of their ids. */
  alertsOf(userId: string): readonly Alert[] {
    return [...this.alerts.values()].filter(alert => alert.userId === userId);
  }

  /** Newest first. */
  notificationsOf(userId: string): readonly AlertNotification[] {
    // Newest by the order of adding; a `created` time passed to `notify()` does not change the
    // place.
    return [...this.notifications.values()].filter(notification => notification.userId === userId).reverse();
  }

  add(userId: string, draft: AlertDraft, created = this.clock.now()): Alert {
    // The draft is spread first, so the id, the owner and the times set here win over fields of
    // the same name.
    const alert = { ...draft, alertID: this.nextId(), userId, created, lastTriggeredTime: 0 };
    this.alerts.set(alert.alertID, alert);
    return alert;
  }

  /** A changed alert starts anew: its expiry counts from now. */
  update(userId: string, alertID: string, draft: AlertDraft): Alert | undefined {
    const known = this.alerts.get(alertID);
    if (known?.userId !== userId) return undefined;
    const alert = { ...known, ...draft, created: this.clock.now() };
    // Setting a known key keeps its place in the map, so the order by id survives a change.
    this.alerts.set(alertID, alert);
    return alert;
  }

  remove(userId: string, alertID: string): boolean {
    // Deletes only after the owner matches. Notifications that the alert has already produced
    // stay.
    return this.alerts.get(alertID)?.userId === userId && this.alerts.delete(alertID);
  }

  /** Ends an alert that expired or may trigger only once. */
  close(alertID: string): void {
    const alert = this.alerts.get(alertID);
    // The alert stays in the book, merely inactive, so its owner still finds it and can change it.
    if (alert) this.alerts.set(alertID, { ...alert, active: false });
  }

  notify(alert: Alert, body: Readonly<Record<string, unknown>>, created = this.clock.now()): AlertNotification {
    // Stores the alert as passed, so it must be the current one: an older copy would undo a
    // change, a closing or a removal made since. Call `close()` after this, not before with the
    // same copy.
    this.alerts.set(alert.alertID, { ...alert, lastTriggeredTime: created });
    const { alertID, userId, symbolCode, alertUniverse, active, type, values } = alert;
    const notification: AlertNotification = {
      notificationId: this.nextId(),
      notificationBody: JSON.stringify([body]),
      alertID,
      userId,
      symbolCode,
      alertUniverse,
      active,
      type,
      values,
      acknowledged: false,
      created,
    };
    this.notifications.set(notification.notificationId, notification);
    // The list starts with the newest, so the slice holds what lies beyond the limit: with 501
    // notifications, the single oldest. Other customers' are not counted.
    for (const old of this.notificationsOf(userId).slice(KEPT_NOTIFICATIONS)) {
      this.notifications.delete(old.notificationId);
    }
    return notification;
  }

  acknowledge(userId: string, notificationId: string): boolean {
    const notification = this.notifications.get(notificationId);
    if (notification?.userId !== userId) return false;
    this.notifications.set(notificationId, { ...notification, acknowledged: true });
    return true;
  }

  snapshot(): SavedAlerts {
    return {
      lastId: this.lastId,
      alerts: [...this.alerts.values()],
      notifications: [...this.notifications.values()],
    };
  }

  restore(data: unknown): void {
    const saved = data as Partial<SavedAlerts> | null;
    // Checked before anything is cleared, so data of another form leaves the book as it was.
    if (!Array.isArray(saved?.alerts) || !Array.isArray(saved.notifications)) {
      throw new TypeError('Saved alerts have another form');
    }
    this.alerts.clear();
    this.notifications.clear();
    // Counting goes on from the saved id; starting at 0 again would give new entries the ids of
    // restored ones and overwrite them.
    this.lastId = Number(saved.lastId);
    for (const alert of saved.alerts as readonly Alert[]) this.alerts.set(alert.alertID, alert);
    for (const each of saved.notifications as readonly AlertNotification[]) {
      this.notifications.set(each.notificationId, each);
    }
  }

  private nextId(): string {
    this.lastId += 1;
    return String(this.lastId);
  }
}
