import { Component, computed, inject, signal } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { WatchlistSettingsOptions } from '@app/constants/watchlist-settings-options';
import { GridDisplayMode } from '@app/constants/grids';
import { Preferences } from '@app/core/preferences/preferences';
import { WatchlistChoice } from '@app/core/preferences/watchlist-choice.service';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { ListWindows } from '@app/widget-framework/watchlist-menu/list-windows.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { MarketLook } from '../lists/offered-list';
import { WatchlistLibrary } from '../lists/watchlist-library.service';
import { ColumnChooser } from '../look/column-chooser.service';
import { ListLooks } from '../look/list-looks.service';
import { isUprightPhone } from '../look/upright-phone';
import { webWatchlistTypes } from '../look/view-modes';
import { MarketFilters } from '../rows/market-filters';
import { CreateWatchlistComponent } from './create-watchlist.component';
import { chosenLook, defaultLook, lookForMode, offeredFlagModes } from './look-choices';
import { ManageWatchlistsComponent } from './manage-watchlists.component';

const { customProps, mobileWlDisplayModes, stickyColumnProps, zoomLevels } = WatchlistSettingsOptions;
const [DROP_DOWN] = mobileWlDisplayModes;

type GeneralItem = (typeof customProps.general)[number];

/** How the list of an area is shown, and the way to what all lists have in common. Every choice holds at once. */
@Component({
  selector: 'app-watchlist-preferences',
  imports: [
    ChoiceFieldComponent,
    CreateWatchlistComponent,
    IconButtonComponent,
    IconComponent,
    ManageWatchlistsComponent,
    MatDialogTitle,
    SelectFieldComponent,
  ],
  templateUrl: './watchlist-preferences.component.html',
  styleUrl: './watchlist-preferences.component.scss',
})
export class WatchlistPreferencesComponent extends BaseWidgetComponent {
  private readonly columnChooser = inject(ColumnChooser);
  private readonly library = inject(WatchlistLibrary);
  private readonly listWindows = inject(ListWindows);
  private readonly looks = inject(ListLooks);
  private readonly watchlistChoice = inject(WatchlistChoice);
  private readonly workspaceId = this.widgetLibraryService.getActiveWorkspaceConfig?.id;

  /** The one that the watchlist of the area shows. */
  protected readonly list = computed(() => {
    this.preferencesService.revision();
    const { workspaceId, outletId } = this;
    return this.library.find(
      this.watchlistChoice.getListId({ workspaceId, outletId }),
      this.watchlistChoice.getListId({}),
    );
  });
  protected readonly filters = new MarketFilters(this.list);
  protected readonly look = computed(() => {
    const list = this.list();
    return list ? chosenLook(list) : defaultLook;
  });
  /** What stands in the window in place of the settings. */
  protected readonly child = signal<GeneralItem | undefined>(undefined);

  protected readonly viewModes = computed(() =>
    webWatchlistTypes.map(({ id, iconClass, watchListName, enable }) => ({
      value: id,
      viewValue: this.texts[watchListName],
      icon: iconClass,
      isDisabled: !enable,
    })),
  );
  protected readonly flagModes = computed(() => {
    const list = this.list();
    return list ? this.optionsOf(offeredFlagModes(list)) : [];
  });
  protected readonly stickyColumns = computed(() => this.optionsOf(stickyColumnProps));
  protected readonly zoomLevels = computed(() => this.optionsOf(zoomLevels));
  protected readonly mobileWlDisplayModes = computed(() => this.optionsOf(mobileWlDisplayModes));
  protected readonly sectors = computed(() => this.filters.sectors().map(nameOption));
  protected readonly subMarkets = computed(() => this.filters.subMarkets().map(nameOption));

  protected readonly canChooseColumns = computed(
    () =>
      this.look().viewMode === Number(GridDisplayMode.ClassicMode) && !isUprightPhone(this.deviceInformationService),
  );
  /** Lists of bonds keep the symbol in its place. */
  protected readonly canPinName = computed(() => this.canChooseColumns() && this.list()?.isForBonds === false);
  protected readonly hasTiles = computed(() => this.look().viewMode === Number(GridDisplayMode.Tiles));
  protected readonly generalItems = customProps.general;

  constructor() {
    super();
    keepFocus(this.child, 'input, .segments button');
  }

  protected get selectedMobileWlMode(): string {
    this.preferencesService.revision();
    return this.preferencesService.getPrefAsString(Preferences.MobileWlDisplayMode);
  }

  protected changeWLType(mode: GridDisplayMode): void {
    this.keep(lookForMode(mode, this.list()?.look ?? {}));
  }

  protected keep(look: WatchlistLook & Pick<MarketLook, 'selectedSector' | 'selectedSubMarket'>): void {
    const list = this.list();
    if (list) this.looks.keep(list, look, true);
  }

  protected setMobileWlMode(mode: string): void {
    this.preferencesService.setStringPref(Preferences.MobileWlDisplayMode, mode);
    this.preferencesService.savePreferences(true);
  }

  protected onLoadDefault(): void {
    this.keep(defaultLook);
    this.setMobileWlMode(DROP_DOWN.id);
  }

  protected openColumns(): void {
    const list = this.list();
    if (this.isMobileDevice) this.closeDialog();
    if (list) void this.columnChooser.open(list);
  }

  /** On phones these are pages. */
  protected onSubPref(item: GeneralItem): void {
    if (!this.isMobileDevice) {
      this.child.set(item);
      return;
    }
    this.closeDialog();
    if (item.widgetId === 'createWatchlist') this.listWindows.openNew();
    else this.listWindows.openManagement();
  }

  private optionsOf<Id>(
    options: readonly { readonly id: Id; readonly label: string; readonly isDisabled?: boolean }[],
  ) {
    return options.map(({ id, label, isDisabled }) => ({ value: id, viewValue: this.texts[label] ?? '', isDisabled }));
  }
}

function nameOption({ id, name }: { readonly id: string; readonly name: string }) {
  return { value: id, viewValue: name };
}
