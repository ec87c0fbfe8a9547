import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { MenuEntry } from '../grid/grid-owner';
import { MenuPanelComponent } from '../grid/menu/menu-panel.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { WidgetOptionChange } from './widget-messages';
import { WidgetOptionLists } from './widget-option-lists.service';

/** What the watchlist offers to the bar of its area. */
export enum WatchlistFunction {
  WatchlistSettings = 'WatchlistSettings',
}

/** Widgets without a full-screen button of their own in the workstation. */
const MAXIMISABLE_BY_ITSELF = [WidgetTypes.Portfolio, WidgetTypes.InitWidget];

/** The options of the widget that an area shows, at the end of the area's bar. */
@Component({
  selector: 'app-widget-tab-options',
  imports: [IconButtonComponent, MatMenuTrigger, MenuPanelComponent],
  template: `
    @if (options().length) {
      <app-menu-panel #menu [entries]="entries()" />
      <button
        appIconButton="uni-settings icon--small"
        [aria-label]="texts.SETTINGS"
        [matMenuTriggerFor]="menu.menu()"
      ></button>
    }
    @if (widgetId() === watchList) {
      <button
        appIconButton="uni-preferences icon--small"
        [aria-label]="texts.WATCHLIST_PREFERENCES"
        (click)="onFilterChange(watchList, functions.WatchlistSettings)"
      ></button>
    }
    @if (enableMaximize() && !hideMaximize()) {
      <button
        appIconButton="maximize-2 icon--small"
        [aria-label]="texts.MAXIMISE"
        (click)="onClickWidgetMaximize(widgetId())"
      ></button>
    }
  `,
  styles: ':host { display: flex; }',
})
export class WidgetTabOptionsComponent {
  readonly widgetId = input.required<WidgetTypes>();
  readonly outletId = input.required<string>();
  readonly hideMaximize = input(false);

  private readonly notificationService = inject(NotificationService);
  private readonly optionLists = inject(WidgetOptionLists);
  protected readonly texts = injectTexts();

  protected readonly watchList = WidgetTypes.WatchList;
  protected readonly functions = WatchlistFunction;
  protected readonly enableMaximize = computed(() => !MAXIMISABLE_BY_ITSELF.includes(this.widgetId()));
  protected readonly options = computed(() => this.optionLists.of(this.widgetId()));
  /** The choice of each option; another widget starts with its own. */
  private readonly chosen = linkedSignal(() =>
    Object.fromEntries(this.options().map(({ name, start }) => [name, start])),
  );
  protected readonly entries = computed((): readonly MenuEntry[] =>
    this.options().map(({ name, label, items }) => ({
      name: this.texts[label],
      subMenu: items.map(({ value, viewValue }) => ({
        name: viewValue,
        checked: value === this.chosen()[name],
        action: () => {
          this.choose(name, value);
        },
      })),
    })),
  );

  /** Tells the widget what is chosen, or which of its functions is asked for. */
  onFilterChange(widgetId: WidgetTypes, invokeWidgetFunction?: WatchlistFunction): void {
    this.tell({ widgetId, ...(invokeWidgetFunction ? { invokeWidgetFunction } : this.selection()) });
  }

  onClickWidgetMaximize(widgetId: WidgetTypes): void {
    this.tell({ widgetId, isMaximised: true });
  }

  private choose(name: string, value: string | number): void {
    this.chosen.update(chosen => ({ ...chosen, [name]: value }));
    this.onFilterChange(this.widgetId());
  }

  /** The order list also shows the name of the type of instrument. */
  private selection(): Pick<WidgetOptionChange, 'selectedOptionItem'> {
    const chosen = this.chosen();
    const types = this.options().find(({ name }) => name === 'selectedOrderType');
    const orderTypeList = types?.items.find(({ value }) => value === chosen['selectedOrderType']);
    return { selectedOptionItem: { ...chosen, ...(orderTypeList && { orderTypeList }) } };
  }

  private tell(change: WidgetOptionChange): void {
    this.notificationService.notify(NotificationTypes.onWidgetOptionChange, { ...change, outletId: this.outletId() });
  }
}
