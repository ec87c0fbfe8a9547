/*
 * Draws the symbol column of watchlists and positions. Setting up a cell first takes the flag mode
 * and the sticky column from the settings of the list, then loads the logo and country unless the
 * row is a position. The getters combine these fields with the grid's mode into text, icon, logo
 * and flag place for the symbol line. The mode matters twice: it tells positions from watchlist
 * rows, and tall rows from low ones.
 */
import { Component, inject } from '@angular/core';
import { GridDisplayMode } from '@app/constants/grids';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn } from '@app/constants/watchlists';
import { Preferences } from '@app/core/preferences/preferences';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { liveRow } from '../live-row';
import { StoredWatchlist, sharedWatchlistIndexes } from './stored-watchlists';
import { SymbolCell, SymbolCellParams, isOption } from './symbol-cell';
import { FlagPlace, SymbolLineComponent } from './symbol-line.component';
import { SymbolRow } from './symbol-row';
import { WatchlistSettingsService } from './watchlist-settings.service';

const { Both, CompanyLogo, CountryFlag } = LogoFlagMode;
const FIXED_INCOME_ICON = 'icon-asset-fixed-income';
/**
 * Stands in the list of keys of a strategy that has no legs; such a row is shown by its plain
 * value.
 */
const NO_LEGS = '-';

/** The symbol column of watchlists, which shows symbols as the settings of the very list say; also that of positions. */
@Component({
  selector: 'app-watchlist-symbol-cell-renderer',
  imports: [SymbolLineComponent],
  templateUrl: './watchlist-symbol-cell-renderer.component.html',
})
export class WatchlistSymbolCellRendererComponent extends SymbolCell {
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly watchlistSettings = inject(WatchlistSettingsService);

  selectedStickyColumn: WatchlistColumn | undefined;
  isFullMarketWL = false;
  isDefinedWatchlist = false;
  /** The stored place of each list by its id. */
  sharedWatchlistIndexToIdMap: ReadonlyMap<number, number> = new Map();
  /**
   * Read once when the cell is created; a later change shows in new cells.
   */
  protected readonly showInformativeIcons = this.preferencesService.getPrefAsBool(Preferences.EnableInformativeIcons);

  override init(params: SymbolCellParams): void {
    this.setValues(params);
  }

  setValues(params: SymbolCellParams): void {
    // Must come first, since the owner, the mode and the row are all read from the parameters.
    this.params = params;
    this.loadFlagType(this.owner?.outletId ?? '');
    // A position has its symbol one level down in stockObject, so its own row is not used for a
    // logo or a country.
    if (!this.isPosition) this.loadImage(params);
  }

  /** What the list doesn't say stays as it was; a whole market has its own settings or none. */
  loadFlagType(outletId: string): void {
    const { isFullMarket = false, isDefinedWatchlist = false } = this.owner ?? {};
    this.isFullMarketWL = isFullMarket;
    this.isDefinedWatchlist = isDefinedWatchlist;
    const settings = this.watchlistSettings.getSettings({ isFullMarket, isDefinedWatchlist, outletId });
    // Without settings a shared or defined list leaves both fields alone. A whole market goes on
    // and clears them, so nothing of a list shown before remains.
    if (!settings && !isFullMarket) return;
    this.selectedStickyColumn = settings?.stickyColumn;
    // The mode may be stored as text, so "2" becomes 2. A missing one is kept undefined, because
    // converting it would give NaN, which would pass for a choice.
    this.selectedWLFlagType = settings?.flagMode === undefined ? undefined : Number(settings.flagMode);
  }

  updateSharedWatchlistIndexToIdMap(): void {
    const lists = this.preferencesService.getPrefAsStringArray<readonly StoredWatchlist[]>(Preferences.SharedWatchlist);
    // Places are counted over the whole stored array, including lists that get no entry, so they
    // can be used as indexes into the preference.
    this.sharedWatchlistIndexToIdMap = sharedWatchlistIndexes(
      lists ?? [],
      this.tradeHelperService.isFixedIncomeEnabled(),
    );
  }

  override loadImage(params: SymbolCellParams): void {
    // A strategy is made of several symbols, so it gets neither a logo nor a country.
    if (!params.data?.isOptionStrategy) super.loadImage(params);
  }

  protected get isPosition(): boolean {
    return this.params.mode === GridDisplayMode.PortfolioAssetClass;
  }

  /** The symbol of the row; that of a position stands in it. */
  protected get item(): SymbolRow | undefined {
    // The getters below read this and not the row, so that they work alike for both columns.
    return this.isPosition && this.row ? liveRow(this.row.stockObject) : this.row;
  }

  protected get displayValue(): string | null | undefined {
    const { item, value } = this;
    if (!item) return value;
    // Comes before the sticky column is looked at: a strategy with legs shows its composed name
    // whatever the list says.
    if (item.isOptionStrategy && item.keysList !== NO_LEGS) return this.strategyName(item);
    const isNamed = this.selectedStickyColumn === WatchlistColumn.SymbolDescription;
    if (!isNamed) return value;
    return isKnownText(item.shortDesc) ? item.shortDesc : item.longDesc;
  }

  protected get assetClassIcon(): string {
    const { item } = this;
    // Asked before the kind of list, so entries of this class have the bond icon in whole markets
    // and defined lists too.
    if (item instanceof StoreWatchListEntity) return FIXED_INCOME_ICON;
    const hasIcon = this.isPosition || !(this.isFullMarketWL || this.isDefinedWatchlist);
    return item && hasIcon ? this.priceHelperService.getAssetClassIconFromTCL(item) : '';
  }

  /** Low rows have room for one picture, so they show neither when both are chosen. */
  protected get logo(): string {
    // With Both chosen, only a tall row gets the address; an empty one means no logo.
    const isShown = this.isTall ? this.isFlagMode(CompanyLogo, Both) : this.isFlagMode(CompanyLogo);
    return isShown ? this.companyImageUrl : '';
  }

  protected get flag(): FlagPlace {
    // A flag chosen alone stands in front in rows of either height. Together with a logo it moves
    // among the icons, and that only in tall rows.
    if (this.isFlagMode(CountryFlag)) return 'before';
    return this.isTall && this.isFlagMode(Both) ? 'among-icons' : 'none';
  }

  protected get isTall(): boolean {
    return this.params.mode === GridDisplayMode.LazyMode;
  }

  /** Options carry the logo of what they are written on. */
  protected override logoSymbol(row: SymbolRow): readonly (string | undefined)[] {
    // The base class asks this for the logo alone; the country is still worked out from the
    // option's own row.
    return isOption(row) ? [row.underlyingExchange, row.underlingStock] : super.logoSymbol(row);
  }

  private strategyName({ keysList = '', optionStrategyType = '' }: SymbolRow): string {
    // Legs are parted by commas, and exchange and symbol by a bar: "GLF|1010,GLF|1020" gives the
    // stocks 1010 and 1020. Legs after the second are not used for the name.
    const [first, second] = keysList.split(',').map(leg => {
      const [exchange = '', symbol = ''] = leg.split('|');
      return this.exchangeDataStore.getOrAddStock([exchange, symbol]).live();
    });
    // With a single leg, that leg is passed twice, as the helper takes two.
    return first
      ? this.priceHelperService.getMultilegStrategyDisplayName(first, second ?? first, optionStrategyType)
      : '';
  }
}
