import { NgComponentOutlet } from '@angular/common';
import { Component, Type, inject, input, signal } from '@angular/core';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ViewLoader } from '@app/core/navigation/view-loaders';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WorkspaceCatalogue } from '../workspace-tabs/workspace-catalogue.service';
import { HeaderActionsComponent } from './header-actions.component';
import { HEADER_PANELS } from './header-panels';
import { LogoComponent } from './logo.component';

/** The top of the workstation: logo, market, accounts, and what belongs to the user rather than to a page. */
@Component({
  selector: 'app-header-bar',
  imports: [HeaderActionsComponent, IconButtonComponent, LogoComponent, NgComponentOutlet],
  templateUrl: './header-bar.component.html',
})
export class HeaderBarComponent {
  readonly connection = input<ConnectionIndicator>();
  /** The panels need what the frame waits for. */
  readonly isReady = input(false);

  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();

  protected readonly marketPanel = signal<Type<unknown> | null>(null);
  protected readonly accountPanel = signal<Type<unknown> | null>(null);

  constructor() {
    const { market, account } = inject(HEADER_PANELS);
    void this.load(market).then(panel => {
      this.marketPanel.set(panel);
    });
    void this.load(account).then(panel => {
      this.accountPanel.set(panel);
    });
  }

  protected get hasAlerts(): boolean {
    return this.catalogue.find('alerts') !== undefined;
  }

  protected openAlerts(): void {
    this.notificationService.notify(NotificationTypes.FaceliftNewWidgetNavigation, { id: 'alerts' });
  }

  private async load(loader: ViewLoader | undefined): Promise<Type<unknown> | null> {
    return (await loader?.()) ?? null;
  }
}
