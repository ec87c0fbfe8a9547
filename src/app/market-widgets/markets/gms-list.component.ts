/*
 * Lists the symbols of one kind of market, with a choice of region for the world's indices and a
 * sorting that is remembered per view. The view comes from an input or from the route and selects
 * a group of the master data, from which both the regions and the rows are derived. When an
 * institution's highlights ask for indices, the rows come from the main indices instead, and the
 * choice of region falls away. Sorting travels in a circle: the table reports it, the preferences
 * keep it, and it is handed back to the table.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { ColumnSort } from '@app/widget-framework/grid/grid-inputs';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { GmsView, marketKinds, regionNames } from './gms-view';
import { WorldMarketTableComponent } from './world-market-table.component';

/** How each list was sorted last, by its `GmsView`. */
type StoredSorting = Readonly<Record<number, { readonly sortColumnID: string; readonly sortOrder: 'asc' | 'desc' }>>;

/**
 * Shares one signal with the region codes, so it must stay different from all of them.
 */
const ALL_REGIONS = -1;

/** The world's indices, commodities, currencies or cryptocurrencies. */
@Component({
  selector: 'app-gms-list',
  imports: [SelectFieldComponent, WIDGET_FRAME, WorldMarketTableComponent],
  template: `
    <widget-holder>
      @if (regionList().length > 2) {
        <widget-header>
          <app-select-field
            class="region"
            [aria-label]="texts.REGION"
            [options]="regionList()"
            [value]="selectedRegion()"
            (valueChange)="onSelectedRegionChange($event)"
          />
        </widget-header>
      }
      <widget-body>
        <app-world-market-table
          class="all"
          [rows]="rows()"
          [sort]="sort()"
          [isSortable]="!showsOwnIndices()"
          [hasVolumes]="view === crypto"
          (sorted)="keepSorting($event)"
        />
      </widget-body>
    </widget-holder>
  `,
  styles: `
    .region {
      width: 180px;
    }
    .all {
      height: 100%;
    }
  `,
})
export class GmsListComponent extends BaseWidgetComponent {
  readonly gmsListType = input<keyof typeof marketKinds>();
  /** The same for the highlights of an institution: its own indices stand in place of the world's. */
  readonly qvdGmsViewType = input<keyof typeof marketKinds>();

  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  protected readonly crypto = GmsView.CryptoView;
  protected readonly selectedRegion = signal<number>(ALL_REGIONS);

  /**
   * Only the indices are replaced. Highlights of commodities, currencies or cryptocurrencies still
   * show the groups of the world.
   */
  protected readonly showsOwnIndices = computed(() => this.qvdGmsViewType() === GmsView.IndicesView);
  /**
   * Regions without a known name are left out of the choice, though their stocks still appear
   * under "all". The template shows the field from three entries on, that is, with at least two
   * named regions beside "all".
   */
  protected readonly regionList = computed(() => {
    const hasRegions = this.view === GmsView.IndicesView && !this.showsOwnIndices();
    // Object keys are strings. They are turned into numbers so that a chosen value can be compared
    // with ALL_REGIONS and the region codes.
    const codes = hasRegions ? Object.keys(this.groups()).map(Number) : [];
    const regions = codes.map(value => ({ value, name: regionNames[value as MarketOverviewTab] }));
    const named = regions.flatMap(({ value, name }) => (name ? [{ value, viewValue: this.texts[name] }] : []));
    return [{ value: ALL_REGIONS, viewValue: this.texts.ALL }, ...named];
  });
  protected readonly rows = computed((): readonly StockEntity[] => {
    if (this.showsOwnIndices()) return this.priceHelperService.getMainIndicesList();
    const groups = this.groups();
    // Taking all regions joins the groups in ascending order of their codes. A region for which
    // there is no group gives an empty list.
    return this.selectedRegion() === ALL_REGIONS ? Object.values(groups).flat() : (groups[this.selectedRegion()] ?? []);
  });
  protected readonly sort = computed(() => (this.qvdGmsViewType() ? undefined : this.storedSort()));

  /** By the route, where no host says it. */
  protected get view(): keyof typeof marketKinds {
    // The highlights input wins over the plain one, and the route data count only when neither is
    // set.
    const given = this.qvdGmsViewType() ?? this.gmsListType();
    return given ?? (this.route.snapshot.data['gmsListType'] as keyof typeof marketKinds);
  }

  protected onSelectedRegionChange(region: number): void {
    this.selectedRegion.set(region);
  }

  protected keepSorting(sort: ColumnSort | undefined): void {
    // Highlights neither read nor write the stored sorting, so sorting there leaves that of the
    // full list as it was.
    if (this.qvdGmsViewType()) return;
    // The entry of this view is taken out first and put back only if a direction is set. With
    // sortings stored for views 2 and 4, clearing that of view 2 leaves just the one of view 4,
    // since spreading an undefined value adds nothing.
    const { [this.view]: _, ...others } = this.storedSorting();
    const own = sort?.sort && { [this.view]: { sortColumnID: sort.colId, sortOrder: sort.sort } };
    this.preferencesService.setStringPrefArray(Preferences.gmsSorting, { ...others, ...own });
  }

  private groups(): Readonly<Record<number, readonly StockEntity[]>> {
    // The empty object lets the callers list keys and values even while there are no data for this
    // kind of market.
    return this.priceMasterDataStore.getGMSData()[marketKinds[this.view].tab] ?? {};
  }

  /**
   * Translates the stored field names into those of the grid. A view without an entry gives
   * undefined, which means no sorting.
   */
  private storedSort(): ColumnSort | undefined {
    const stored = this.storedSorting()[this.view];
    return stored && { colId: stored.sortColumnID, sort: stored.sortOrder };
  }

  private storedSorting(): StoredSorting {
    return this.preferencesService.getPrefAsStringArray<StoredSorting>(Preferences.gmsSorting) ?? {};
  }
}
