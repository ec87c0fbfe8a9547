import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MenuItem } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { UserMenu } from '../frame/user-menu.service';
import { MainMenu } from './main-menu.service';

/** The menu of the frame as a list; folded it shows the icons alone. */
@Component({
  selector: 'app-side-navigation',
  imports: [IconComponent, NgTemplateOutlet],
  templateUrl: './side-navigation.component.html',
  styleUrl: './side-navigation.component.scss',
  host: { '[class.is-folded]': 'isSideNavMinimised()' },
})
export class SideNavigationComponent {
  readonly isSideNavMinimised = input(false);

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
  protected readonly texts = injectTexts();

  protected nameOf({ id, config }: MenuItem): string {
    return id === WidgetTypes.Logout ? this.userMenu.logoutLabel : (this.texts[config.tooltip] ?? '');
  }
}
