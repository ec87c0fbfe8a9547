import { Component, computed, input, output } from '@angular/core';
import { MenuItem } from '@app/config/views/menu-item';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';

/** The tabs at the bottom of a phone, one for each main view. */
@Component({
  selector: 'app-mobile-footer',
  imports: [IconComponent],
  template: `
    @for (item of items(); track item.id) {
      @let isSelected = !isDissabled() && !isMoreOpen() && leadsToRoot(item);
      <button
        type="button"
        [class.selected-tab]="isSelected"
        [class.open-tab]="isMoreOpen() && item.id === More"
        [disabled]="isDissabled()"
        [attr.aria-current]="isSelected ? 'page' : null"
        [attr.aria-expanded]="item.id === More ? isMoreOpen() : null"
        (click)="menuItemSelected.emit(item)"
      >
        <app-icon [name]="item.config.icon + ' icon--large'" />
        <span>{{ texts[item.config.tooltip] }}</span>
      </button>
    }
  `,
  styleUrl: './mobile-footer.component.scss',
  host: { role: 'navigation', '[attr.aria-label]': 'texts.MAIN_VIEWS' },
})
export class MobileFooterComponent {
  readonly items = input.required<readonly MenuItem[]>();
  readonly rootViewId = input<ViewId>();
  /** The tab that was pressed last. */
  readonly selectedWidget = input<ViewId>();
  readonly isDissabled = input(false);
  readonly menuItemSelected = output<MenuItem>();

  protected readonly More = WidgetTypes.MoreWidgets;
  /** What stands behind that tab covers the view: no tab is marked then. */
  protected readonly isMoreOpen = computed(() => this.selectedWidget() === WidgetTypes.MoreWidgets);
  protected readonly texts = injectTexts();

  /** Some customers are led to a larger view than the one that gives the tab its name. */
  protected leadsToRoot({ id, config: { url } }: MenuItem): boolean {
    const root = this.rootViewId();
    return id === root || (!!root && !!url && viewList[root].url === url);
  }
}
