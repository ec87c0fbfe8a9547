/*
 * Turns an opened notification into a subject and shows it. The list emits the notification, and
 * open reads its body and fills gaps from the alert it belongs to. On wide screens the subject
 * goes into a signal that the template hands to the view slot; on phones the signal stays unset
 * and the subject opens as a dialog, a child view or a symbol popup.
 */
import { Component, inject, signal } from '@angular/core';
import { AlertTypeCode } from '@protocol/codes/alerts';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertNotificationEntity } from '@app/stores/market-data/alerts/alert-entity';
import { readOccurrence } from '@app/stores/market-data/alerts/alert-settings';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { AlertsNotificationsComponent } from './alerts-notifications.component';

/** What the view beside the list shows: a document, an article, or the chart of a symbol. */
interface Subject {
  readonly url?: string | undefined;
  readonly id?: string | undefined;
  readonly title?: string | undefined;
  readonly symbol?: SymbolPair | undefined;
  /** Of a signal, whose studies the chart draws. */
  readonly strategy?: string | undefined;
}

/** The page to which the bell leads. What a message is about stands beside it, on phones on a page of its own. */
@Component({
  selector: 'app-alerts-page',
  imports: [AlertsNotificationsComponent, ViewSlotComponent],
  template: `
    <app-alerts-notifications (opened)="open($event)" />
    @if (subject(); as selectedAlert) {
      <app-view-slot view="sideDetail" [inputs]="{ selectedAlert }" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 auto;
      height: 100%;
      min-height: 0;
    }
    app-alerts-notifications {
      flex: 1 1 380px;
      min-height: 0;
    }
    app-view-slot {
      flex: 2 1 520px;
      border-inline-start: 1px solid var(--line-2);
    }
    @media (width < 900px) {
      :host {
        flex-direction: column;
      }
    }
  `,
})
export class AlertsPageComponent {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  private readonly navigationService = inject(NavigationService);
  private readonly symbolPopups = inject(SymbolPopups);
  /**
   * While this is undefined the template leaves the slot out and the list has the page to itself.
   */
  protected readonly subject = signal<Subject | undefined>(undefined);

  protected open({ alertObj, notificationBody }: AlertNotificationEntity): void {
    const { id, url, title, strategy, ...occurrence } = readOccurrence(notificationBody);
    // What the notification itself names comes first; the alert's own exchange and symbol stand in
    // just where the body leaves them undefined.
    const { exchange = alertObj.exchange, symbol = alertObj.symbolCode } = occurrence;
    // A symbol needs both parts. With an exchange but an empty code there is no pair.
    const pair = exchange && symbol ? ([exchange, symbol] as const) : undefined;
    const subject = { id, url, title, strategy, symbol: pair };
    // A title or strategy alone gives the view nothing to show, so such a notification clears
    // whatever the one before had put there.
    if (this.isPhone) this.openOnPhone(subject, alertObj.type);
    else this.subject.set(url || id || pair ? subject : undefined);
  }

  /**
   * The first match wins: a document, then an article, then the chart for a trading signal, then
   * the quote of the symbol. A notification with both url and symbol thus opens the document. With
   * none of them nothing happens.
   */
  private openOnPhone(selectedAlert: Subject, type: AlertTypeCode): void {
    const { id, url, title, symbol } = selectedAlert;
    if (url) {
      this.dialogRenderService.open('sideDetail', { selectedAlert, mainTitle: 'REPORT_PREVIEW' }, 'fullScreen');
    } else if (id) {
      const content = { id, title, type: 'NEWS' };
      // Has to be set before the navigation, which passes only the type of the view. The article
      // is also the sole entry of its contentList.
      this.dynamicRouterDataService.routeData = { content, contentList: [content], childPath: 'live-content-details' };
      void this.navigationService.navigateToChildView(WidgetTypes.LiveContentDetail);
    } else if (symbol && type === AlertTypeCode.TradingSignals) {
      // The whole subject is passed, not just the symbol, so the strategy reaches the view as
      // well.
      this.dialogRenderService.open('sideDetail', { selectedAlert, mainTitle: 'CHART' }, 'fullScreen');
    } else if (symbol) {
      const [exchangeCode, symbolCode] = symbol;
      this.symbolPopups.openView(WidgetTypes.DetailQuote, { exchangeCode, symbolCode });
    }
  }
}
