/*
 * Opens the alert form and the list of active alerts. Both ways into the form meet in one private
 * method, which passes a title and the two codes; an alert that is to be changed goes through the
 * alerts store instead. The list is a child view on a mobile device and a popup elsewhere.
 */
import { Injectable, inject } from '@angular/core';
import { AlertTypeCode } from '@protocol/codes/alerts';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';

/** Opens the window in which the customer makes an alert, or changes one, and the list of those that wait. */
@Injectable({ providedIn: 'root' })
export class AlertWindows {
  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);

  /** For the symbol of a row, else for the one that the customer works with. */
  openNew(symbol?: SymbolReference): void {
    // The empty object lets this work without a symbol: both codes are then undefined and go to
    // the form like that.
    const { exchangeCode, symbolCode } = symbol ?? {};
    this.open('CREATE_NEW_ALERT_CRITERION', exchangeCode, symbolCode);
  }

  openEdit(alert: AlertEntity): void {
    // The data of the dialog carry only the codes, not the alert, so the store has to hold it
    // before the window opens.
    this.alertDataStore.setIsEditPerformed(true);
    this.alertDataStore.setEditAlert(alert);
    this.open('UPDATE_ALERT_CRITERION', alert.exchange, alert.symbolCode);
  }

  async openActive(alertType: AlertTypeCode): Promise<void> {
    if (this.deviceInformationService.isMobileDevice) {
      await this.navigationService.navigateToChildView(WidgetTypes.ActiveAlerts, { alertType });
    } else {
      const data = { alertType, mainTitle: 'ACTIVE_ALERTS', popupMode: true };
      this.dialogRenderService.open(WidgetTypes.ActiveAlerts, data, 'alerts');
    }
  }

  private open(mainTitle: string, exchangeCode?: string, symbolCode?: string): void {
    const data = { mainTitle, exchangeCode, symbolCode };
    this.dialogRenderService.open('alertCriterion', data, 'settings', { isForm: true });
  }
}
