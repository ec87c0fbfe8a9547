import { DestroyRef, Signal, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { CashAccountChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';

/** What the header of the portfolio analysis has chosen for its tabs. Widgets that stand elsewhere have none. */
export function portfolioHeader(): Signal<CashAccountChange | undefined> {
  const choice = signal<CashAccountChange | undefined>(undefined);
  const { data } = inject(ActivatedRoute).snapshot;
  if (!data['advPortfolio']) return choice;
  const listening = inject(NotificationService).listen(NotificationTypes.CashAccountOrCurrencyChanged, change => {
    choice.set(change ?? undefined);
  });
  inject(DestroyRef).onDestroy(() => {
    listening.unsubscribe();
  });
  return choice;
}
