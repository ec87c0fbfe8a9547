/*
 * Lays out the top bar from the logo, the panels and the user's actions, and offers the way to the
 * alerts page. The connection and the readiness come from the parent as inputs; the alerts depend
 * on the catalogue of workspaces, and opening them is left to the navigation.
 */
import { Component, inject, input } from '@angular/core';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WorkspaceCatalogue } from '../workspace-tabs/workspace-catalogue.service';
import { HeaderActionsComponent } from './header-actions.component';
import { HeaderPanelsComponent } from './header-panels.component';
import { LogoComponent } from './logo.component';

/** The top of the workstation: logo, market, accounts, and what belongs to the user rather than to a page. */
@Component({
  selector: 'app-header-bar',
  imports: [DemoMarkComponent, HeaderActionsComponent, HeaderPanelsComponent, IconButtonComponent, LogoComponent],
  templateUrl: './header-bar.component.html',
})
export class HeaderBarComponent {
  readonly connection = input<ConnectionIndicator>();
  /** The panels need what the frame waits for. */
  readonly isReady = input(false);

  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly navigationService = inject(NavigationService);
  protected readonly texts = injectTexts();

  /**
   * A getter, so that the catalogue is asked at each check of the template and a later change of
   * it is noticed.
   */
  protected get hasAlerts(): boolean {
    return this.catalogue.find('alerts') !== undefined;
  }

  protected openAlerts(): void {
    // The same key as in `hasAlerts`: a change of one needs the other.
    this.navigationService.openPage('alerts');
  }
}
