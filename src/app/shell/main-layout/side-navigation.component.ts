import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MenuItem } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { UserMenu } from '../frame/user-menu.service';
import { MainMenu } from './main-menu.service';

/** The menu of the frame as a list; folded it shows the icons, on tablets with their names below them. */
@Component({
  selector: 'app-side-navigation',
  imports: [IconComponent, NgTemplateOutlet],
  templateUrl: './side-navigation.component.html',
  styleUrl: './side-navigation.component.scss',
  host: { '[class.is-folded]': 'isSideNavMinimised()', '[class.has-names]': 'hasNames()' },
})
export class SideNavigationComponent {
  readonly isSideNavMinimised = input(false);

  private readonly device = inject(DeviceInformationService);
  protected readonly menu = inject(MainMenu);
  protected readonly groups = computed(() =>
    this.menu
      .menuItems()
      .filter(({ id }) => id !== WidgetTypes.Logout)
      .map(item => ({ item, entries: item.subItems ?? [item], hasTitle: !!item.subItems })),
  );
  /** It stands apart, at the end. */
  protected readonly logout = computed(() => this.menu.menuItems().find(({ id }) => id === WidgetTypes.Logout));
  private readonly userMenu = inject(UserMenu);
  /** A finger gets no tooltip. */
  protected readonly hasNames = computed(() => !this.isSideNavMinimised() || this.device.isTabletDevice);
  protected readonly texts = injectTexts();

  protected nameOf({ id, config }: MenuItem): string {
    return id === WidgetTypes.Logout ? this.userMenu.logoutLabel : (this.texts[config.tooltip] ?? '');
  }
}
