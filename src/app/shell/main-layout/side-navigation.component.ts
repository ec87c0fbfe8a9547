import { Component, computed, inject, input } from '@angular/core';
import { MenuItem } from '@app/config/views/menu-item';
import { LocalizationService } from '@app/core/localization/localization.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { MainMenu } from './main-menu.service';

/** The menu of the frame as a list; folded it shows the icons alone. */
@Component({
  selector: 'app-side-navigation',
  imports: [IconComponent],
  templateUrl: './side-navigation.component.html',
  styleUrl: './side-navigation.component.scss',
  host: { '[class.is-folded]': 'isSideNavMinimised()' },
})
export class SideNavigationComponent {
  readonly isSideNavMinimised = input(false);

  protected readonly menu = inject(MainMenu);
  /** A group without a page of its own is the heading of its entries. */
  protected readonly groups = computed(() =>
    this.menu.menuItems().map(item => ({ item, entries: item.subItems ?? [item], hasTitle: !!item.subItems })),
  );
  private readonly localizationService = inject(LocalizationService);

  protected get texts() {
    return this.localizationService.language;
  }

  protected nameOf({ config }: MenuItem): string {
    return this.texts[config.tooltip] ?? '';
  }
}
