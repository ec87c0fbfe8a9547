import { Injectable, inject } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';

/** Opens the window in which the customer makes an alert, or changes one. */
@Injectable({ providedIn: 'root' })
export class AlertWindows {
  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly dialogRenderService = inject(DialogRenderService);

  /** For the symbol of a row, else for the one that the customer works with. */
  openNew(symbol?: SymbolReference): void {
    const { exchangeCode, symbolCode } = symbol ?? {};
    this.open('CREATE_NEW_ALERT_CRITERION', exchangeCode, symbolCode);
  }

  openEdit(alert: AlertEntity): void {
    this.alertDataStore.setIsEditPerformed(true);
    this.alertDataStore.setEditAlert(alert);
    this.open('UPDATE_ALERT_CRITERION', alert.exchange, alert.symbolCode);
  }

  private open(mainTitle: string, exchangeCode?: string, symbolCode?: string): void {
    this.dialogRenderService.open('alertCriterion', { mainTitle, exchangeCode, symbolCode }, 'settings');
  }
}
