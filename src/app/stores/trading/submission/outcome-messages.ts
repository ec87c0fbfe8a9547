import { Injectable, inject } from '@angular/core';
import { symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { SnackBarMessage, SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { CLOCK } from '@app/core/platform/browser';
import { SessionEndService } from '@app/core/events/session-end.service';
import { OrderOutcome } from './order-outcome';

const { Infinite, SnakBarTimeout, TenSeconds } = TimeIntervals;

/** What the customer reads of one order or request. */
export interface OutcomeTexts {
  /** Stands in place of `|ORDER|` or `|REQUEST|`, and before texts without it. */
  readonly name?: string | undefined;
  readonly accepted: string;
  /** Leads to the reason. */
  readonly refused: string;
  /** Where no reason is known. */
  readonly notSent: string;
  readonly unknown: string;
  /** What the customer will try again if it fails. */
  readonly aim?: string;
}

/** A refused order is mostly tried again with another price or quantity. */
export function aimOf({ exchangeCode, symbolCode }: Readonly<Record<'exchangeCode' | 'symbolCode', string>>): string {
  return symbolKey(exchangeCode, symbolCode);
}

/** The aim of everything that moves money: one such request is under way at a time. */
export const MONEY_AIM = 'money';

interface Message {
  readonly text: string;
  readonly sign: SnackBarPanelClass;
  readonly end: number;
  readonly aim: string | undefined;
}

/**
 * Tells what became of orders, of requests for money and of other changes, each with its own sign. Only one snack bar
 * is on the screen at a time. So each new message repeats the other messages that the customer may not have read yet,
 * and takes the place of the former message about the same order or request.
 */
@Injectable({ providedIn: 'root' })
export class OutcomeMessages {
  private readonly clock = inject(CLOCK);
  private readonly notificationService = inject(NotificationService);
  /** Messages by the order that they tell of, or by the name of the request. */
  private readonly shown = new Map<object | string, Message>();
  /** The last snack bar, also of others: what was wrong in a form, or with a password. */
  private latest: SnackBarMessage | null = null;

  constructor() {
    this.notificationService.listenAlways(NotificationTypes.SnackBarClosed, () => {
      this.shown.clear();
    });
    this.notificationService.listenAlways(NotificationTypes.SnackBar, message => {
      this.latest = message;
    });
    inject(SessionEndService).onEnd(() => {
      this.shown.clear();
    });
  }

  report(order: object | string, outcome: OrderOutcome, texts: OutcomeTexts): void {
    const tell = (text: string, ...rest: [SnackBarPanelClass, number]) => {
      this.tell(order, withName(text, texts.name), ...rest, texts.aim);
    };
    switch (outcome.kind) {
      case 'accepted':
        tell(texts.accepted, 'snack-success', SnakBarTimeout);
        break;
      case 'refused':
        tell(`${texts.refused} ${outcome.reason}`.trimEnd(), 'snack-fail', TenSeconds);
        break;
      case 'notSent':
        tell(outcome.reason ?? texts.notSent, 'snack-fail', TenSeconds);
        break;
      case 'unknown':
        tell(texts.unknown, 'snack-warning', Infinite);
    }
  }

  /** For messages that the brokerage sends unasked: they must not take an outcome from the screen. */
  add(text: string): void {
    this.tell(text, text, 'snack-success', SnakBarTimeout);
  }

  /** For anything else that moves the customer's money. Messages with the same first argument replace each other. */
  tell(order: object | string, text: string, sign: SnackBarPanelClass, durationMs: number, aim?: string): void {
    const end = durationMs === Infinite ? Infinity : this.clock.now() + durationMs;
    this.shown.delete(order);
    this.shown.set(order, { text, sign, end, aim });
    this.show();
  }

  /** What was told of the order or request no longer holds, and there is nothing else to tell. */
  withdraw(order: object | string): void {
    if (this.shown.delete(order)) this.show();
  }

  /**
   * The customer tries again: the reason why the last attempt failed leaves the screen. What became of his other orders
   * stays, and so does an outcome that nobody knows.
   */
  beginAttempt(aim = ''): void {
    const failed = [...this.shown].filter(([, message]) => message.sign === 'snack-fail' && message.aim === aim);
    for (const [order] of failed) this.shown.delete(order);
    if (failed.length || isHindrance(this.latest)) this.show();
  }

  /** Shows all messages whose time isn't over, or nothing. */
  private show(): void {
    const now = this.clock.now();
    for (const [order, { end }] of this.shown) if (end <= now) this.shown.delete(order);
    const messages = [...this.shown.values()];
    const lasting = Math.max(...messages.map(({ end }) => end - now));
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: messages.map(message => message.text),
      signs: messages.map(message => message.sign),
      interval: Number.isFinite(lasting) ? lasting : Infinite,
    });
  }
}

/** What was wrong in a form, or with a password; what stays until it is closed is more than that. */
function isHindrance(message: SnackBarMessage | null): boolean {
  const { interval, panelClass } = message ?? {};
  return interval !== Infinite && (panelClass === 'snack-fail' || panelClass === 'snack-warning');
}

/** Reasons in the words of the brokerage don't name the order. */
function withName(text: string, name?: string): string {
  if (!name) return text;
  const named = text.replace(/\|(?:ORDER|REQUEST)\|/, () => name);
  return named === text ? `${name}: ${text}` : named;
}
