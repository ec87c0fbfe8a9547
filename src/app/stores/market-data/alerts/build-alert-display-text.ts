import { AlertEntity, AlertNotificationEntity } from './alert-entity';
import { AlertsDataStore } from './alerts-data-store';

/** The lines of an alert or of a notification, for code without injection; undefined when there is neither. */
export function buildAlertDisplayText(
  alert?: AlertEntity | null,
  notification?: AlertNotificationEntity | null,
): string[] | undefined {
  return AlertsDataStore.getInstance().describe(alert, notification);
}
