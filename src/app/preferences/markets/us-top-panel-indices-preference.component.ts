/*
 * Edits an ordered draft of symbol keys for the header, and stores it when keep() is called. The
 * keys signal is the one source: the displayed stocks are computed from it, and adding, deleting,
 * dragging and moving by keyboard all replace its array. The saved list arrives asynchronously
 * after the component has started, so the draft is empty until then. Additions from the search
 * pass through onSelectIndex(), which turns away duplicates and anything beyond the limit.
 */
import { CdkDrag, CdkDragDrop, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { Component, ElementRef, Injector, afterNextRender, computed, inject, signal } from '@angular/core';
import { readSymbolKeys, symbolKey, symbolPair } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { HeaderIndices } from '@app/stores/market-data/price-helper/header-indices.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** The indices and commodities that the header shows for the US markets. */
@Component({
  selector: 'app-us-top-panel-indices-preference',
  imports: [CdkDrag, CdkDropList, IconButtonComponent, PreferenceItemComponent, WidgetSymbolSearchComponent],
  templateUrl: './us-top-panel-indices-preference.component.html',
  styles: `
    ol {
      margin: 0;
      padding: 0;
    }
    li {
      display: flex;
      align-items: center;
    }
    .place {
      flex: none !important;
      width: 2ch;
    }
  `,
})
export class UsTopPanelIndicesPreferenceComponent extends PreferenceItemBase {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly headerIndices = inject(HeaderIndices);
  private readonly injector = inject(Injector);

  /**
   * Checked when an index is added; load() takes over the saved list at whatever length it has.
   */
  protected readonly maxIndexList = 7;
  protected readonly assetClassList = [InstrumentTypeKey.Index, InstrumentTypeKey.Commodities];
  /**
   * The order of the keys is the order of the rows and the order that gets saved.
   */
  private readonly keys = signal<readonly string[]>([]);
  protected readonly indicesList = computed(() =>
    readSymbolKeys(this.keys()).map(pair => this.exchangeDataStore.getOrAddStock(pair)),
  );

  /**
   * Passes a function and not a list, because the keys are still empty here and are filled later
   * by load().
   */
  constructor() {
    super();
    followSymbols(() => this.indicesList().map(symbolPair));
  }

  protected override onInit(): void {
    void this.load();
  }

  override keep(): void {
    this.preferencesService.setStringPrefArray(Preferences.AppUSIndicesHeaderSelectedList, this.keys());
  }

  /** The search tells it; the symbol in use changes without anything being chosen here. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    this.onSelectIndex(exchangeCode, symbolCode);
  }

  /**
   * The duplicate check comes first, so with seven entries an index already in the list is
   * reported as such and not as one too many. A new one is accepted as the seventh and refused as
   * the eighth.
   */
  protected onSelectIndex(exchangeCode: string, symbolCode: string): void {
    const key = symbolKey(exchangeCode, symbolCode);
    if (this.keys().includes(key)) this.refuse(this.texts.INDEX_ALREDY_ADDED);
    else if (this.keys().length >= this.maxIndexList) this.refuse(this.texts.MAX_INDICES_ADDED);
    else this.keys.update(keys => [...keys, key]);
  }

  protected nameOf(stock: StockEntity): string {
    return isKnownText(stock.gmsDisplayCode) ? stock.gmsDisplayCode : symbolName(stock);
  }

  protected onClickDelete(index: number): void {
    // toSpliced() returns a copy, and the signal needs a new array to notice the change.
    this.keys.update(keys => keys.toSpliced(index, 1));
  }

  /**
   * Needs just the two positions of the drag event, which lets move() call it without a real drag.
   */
  protected drop({ previousIndex, currentIndex }: Pick<CdkDragDrop<unknown>, 'previousIndex' | 'currentIndex'>): void {
    this.keys.update(keys => {
      // moveItemInArray() works in place, hence the copy. Moving 0 to 2 in A, B, C gives B, C, A.
      const moved = [...keys];
      moveItemInArray(moved, previousIndex, currentIndex);
      return moved;
    });
  }

  /** Moves a row with the keyboard, which stays on it. */
  protected move(key: string, index: number, places: number, event: Event): void {
    // Keeps the browser from also acting on the key, for instance by scrolling the page.
    event.preventDefault();
    // A negative number of places moves the row up. moveItemInArray() clamps positions to the
    // array, so the first row moved by -1 stays at 0.
    this.drop({ previousIndex: index, currentIndex: index + places });
    // Finds the row by its key and not by its index, which has just changed. The key is escaped
    // because it may hold characters that mean something in a CSS selector.
    const focus = () => {
      this.element.nativeElement.querySelector<HTMLElement>(`[data-key="${CSS.escape(key)}"]`)?.focus();
    };
    // Waits until the list has been rendered in its new order, since moving the element can cost
    // it the focus. The injector is passed because an event handler runs outside an injection
    // context.
    afterNextRender(focus, { injector: this.injector });
  }

  private async load(): Promise<void> {
    const indices = await this.headerIndices.getPrefSavedIndicesList();
    this.keys.set(indices.map(({ exgStock }) => exgStock));
  }

  private refuse(reason: string): void {
    this.showSnackBarWithCustomDuration(reason, 'snack-fail', TimeIntervals.FiveSeconds);
  }
}
