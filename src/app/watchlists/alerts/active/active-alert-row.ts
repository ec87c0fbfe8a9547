import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';

/** An alert as the list shows it. */
export interface ActiveAlertRow {
  readonly type: string;
  readonly universe: string;
  readonly details: readonly string[];
  readonly alertobj: AlertEntity;
}

export type AlertAction = 'delete' | 'edit';
