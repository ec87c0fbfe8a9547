import { Component, inject, input } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { MainMenu } from './main-menu.service';
import { MobileFooterComponent } from './mobile-footer.component';

/** The foot of the frame on phones; elsewhere it is empty. */
@Component({
  selector: 'app-footer-container',
  imports: [MobileFooterComponent],
  template: `
    @if (isMobileDevice) {
      <app-mobile-footer
        [items]="menu.toolbarItems()"
        [rootViewId]="page.rootViewId()"
        [selectedWidget]="menu.isOpen() ? More : undefined"
        [isDissabled]="!isReady()"
        (menuItemSelected)="menu.panelButtonClicked($event)"
      />
    }
  `,
})
export class FooterContainerComponent {
  readonly isReady = input(false);

  protected readonly menu = inject(MainMenu);
  protected readonly page = inject(ShownPage);
  protected readonly More = WidgetTypes.MoreWidgets;
  private readonly deviceInformationService = inject(DeviceInformationService);

  protected get isMobileDevice(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }
}
