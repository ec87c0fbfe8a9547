import { Injectable, inject } from '@angular/core';
import { AlertOperation, AlertTypeCode } from '@protocol/codes/alerts';
import { AlertRecord } from '@protocol/price/alert-records';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AlertChanges, AlertOutcome } from './alert-changes.service';
import { settingsOf } from './alert-settings';
import { alertTypeCode } from './alert-type';

/** An alert as the user words it, before the back end has given it its id. */
export type AlertDraft = Omit<AlertRecord, 'alertID'>;

/** Makes an alert once, also when the customer tries again because nobody has answered. */
@Injectable({ providedIn: 'root' })
export class NewAlerts {
  private readonly alertChanges = inject(AlertChanges);
  private readonly notificationService = inject(NotificationService);
  private readonly texts = injectTexts();
  /** It may have been made or not. */
  private unanswered: { readonly wording: string; readonly outcome: AlertOutcome } | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.unanswered = undefined;
    });
  }

  async create(draft: AlertDraft): Promise<AlertOutcome | undefined> {
    const wording = wordingOf(draft);
    if (this.unanswered?.wording === wording) {
      const alerts = await this.alertChanges.activeAlerts(draft.type);
      if (!alerts) return this.unanswered.outcome;
      if (alerts.some(alert => wordingOf(alert) === wording)) return this.tellSuccess();
    }
    const outcome = await this.alertChanges.send(AlertOperation.Save, draft);
    this.unanswered = outcome?.kind === 'unknown' ? { wording, outcome } : undefined;
    return outcome;
  }

  private tellSuccess(): AlertOutcome {
    this.unanswered = undefined;
    const data = this.texts.ALERT_CREATION_SUCCESS;
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-success' });
    return { kind: 'done' };
  }
}

/** The same for a draft and for what the back end has made of it, which may hold the settings in another order. */
function wordingOf(alert: AlertDraft): string {
  const { type = AlertTypeCode.All, exchange = '', symbolCode = '', alertUniverse, values = '', channels } = alert;
  const settings = Object.entries(settingsOf({ values })).toSorted(([one], [other]) => one.localeCompare(other));
  return JSON.stringify([alertTypeCode(type), exchange, symbolCode, alertUniverse, settings, channels]);
}
