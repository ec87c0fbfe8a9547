/*
 * Searches for symbols and keeps the list of those compared with the chart's own. The list lives
 * in the shared ChartArrangement as symbol keys, and names are looked up from the exchange data
 * when shown. Text, exchange and type narrow one search, provided for this component alone, whose
 * results pass through a filter that drops what the chart already shows. Adding or removing writes
 * a new list, from which the rows, the results and the followed symbols derive.
 */
import {
  Component,
  ElementRef,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolKey, readSymbolKey, readSymbolKeys, symbolKey } from '@protocol/price/symbol-key';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { FoundSymbol, QuickSymbolSearch } from '@app/widget-framework/symbol-search-field/quick-symbol-search';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { TextDirective } from '@app/widget-framework/shared-controls/field.component';
import { ChartSymbolSearch } from '../feed/chart-symbol-search';
import { ChartArrangement } from '../frame/chart-arrangement';
import { SymbolSearchResultListComponent } from './symbol-search-result-list.component';

const { Equity, Index, ETF, Forex, Commodity } = AssetClassTypes;
const MOST_RESULTS = 30;
/** More lines than this nobody tells apart. */
const MOST_COMPARED = 5;

/** Puts other symbols beside the one that the chart shows. */
@Component({
  selector: 'app-comparison-panel',
  imports: [
    DataStateComponent,
    IconButtonComponent,
    IconComponent,
    SelectFieldComponent,
    SymbolSearchResultListComponent,
    TextDirective,
  ],
  providers: [ChartSymbolSearch, QuickSymbolSearch],
  templateUrl: './comparison-panel.component.html',
  styleUrl: './panel.scss',
})
export class ComparisonPanelComponent {
  /** The symbol of the chart itself. */
  readonly symbol = input.required<SymbolKey>();
  readonly customExchangeList = input<readonly string[]>([]);

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  protected readonly arrangement = inject(ChartArrangement);
  protected readonly search = inject(ChartSymbolSearch);
  protected readonly texts = injectTexts();
  protected readonly mostResults = MOST_RESULTS;
  protected readonly text = signal('');
  protected readonly exchange = signal('');

  /**
   * A key that can't be read falls back to an empty pair, so its row still stands and can be
   * removed by its key.
   */
  protected readonly compared = computed(() =>
    this.arrangement.comparisons().map(key => {
      const stock = this.exchangeDataStore.getOrAddStock(readSymbolKey(key) ?? ['', '']);
      return { key, name: symbolName(stock.live()) };
    }),
  );
  /**
   * The chart's own symbol doesn't count: with four others there is room for one more, with five
   * there is none.
   */
  protected readonly canAdd = computed(() => this.compared().length < MOST_COMPARED);
  protected readonly exchanges = computed(() =>
    this.search.exchangeArrayObj().map(({ value, name }) => ({ value, viewValue: name })),
  );
  /**
   * The values are strings because findType takes its type as one; the empty value stands for all
   * types.
   */
  protected readonly types = computed(() => {
    const { ALL, EQUITY, INDICES, ETFS, FOREX, COMMODITIES } = this.texts;
    return [
      { value: '', viewValue: ALL },
      { value: String(Equity), viewValue: EQUITY },
      { value: String(Index), viewValue: INDICES },
      { value: String(ETF), viewValue: ETFS },
      { value: String(Forex), viewValue: FOREX },
      { value: String(Commodity), viewValue: COMMODITIES },
    ];
  });
  /**
   * Leaves out the chart's own symbol and those already compared. With A on the chart and B beside
   * it, results A, B and C leave C. This keeps the keys in the list distinct, on which remove
   * relies.
   */
  protected readonly found = computed(() => {
    const present = new Set([this.symbol(), ...this.arrangement.comparisons()]);
    return this.search.setFilteredSymbols().filter(found => !present.has(keyOf(found)));
  });

  constructor() {
    // The field exists only once the view is rendered; in the constructor itself there is nothing
    // to focus.
    afterNextRender(() => {
      this.startTyping();
    });
    // A bound input has no value yet while the constructor runs. The effect reads it later and
    // passes on each change.
    effect(() => {
      this.search.customExchangeList.set(this.customExchangeList());
    });
    // Given as a function and not as a list, so that the comparisons can be read anew after one
    // was added or removed.
    followSymbols(() => readSymbolKeys(this.arrangement.comparisons()), { feeds: () => [] });
  }

  /**
   * Keeps the text, because findIn and findType repeat the search with it when only their own
   * choice changes.
   */
  protected find(text: string): void {
    this.text.set(text);
    this.search.find(text, this.exchange());
  }

  protected findIn(exchange: string): void {
    this.exchange.set(exchange);
    this.search.find(this.text(), exchange, false);
  }

  /**
   * The type isn't an argument of find, so it has to be set on the search beforehand.
   */
  protected findType(type: string): void {
    this.search.selectedSymbolType.set(type);
    this.search.find(this.text(), this.exchange(), false);
  }

  /**
   * Empties the search and returns to the field, ready for the next symbol. The chosen exchange
   * and type stay as they are.
   */
  protected add(found: FoundSymbol): void {
    this.arrangement.comparisons.update(symbols => [...symbols, keyOf(found)]);
    this.find('');
    this.startTyping();
  }

  /**
   * Goes by key and not by place; a key that isn't in the list changes nothing.
   */
  protected remove(key: SymbolKey): void {
    this.arrangement.comparisons.update(symbols => symbols.filter(symbol => symbol !== key));
  }

  /** Not on phones: their keyboard would hide what is compared. */
  private startTyping(): void {
    if (!this.deviceInformationService.isMobileDevice) this.field()?.nativeElement.focus();
  }
}

/**
 * Results are compared with the chart and with the list by this key, so all of them must be built
 * from exchange and symbol in the same order.
 */
function keyOf({ exchangeCode, symbolCode }: FoundSymbol): SymbolKey {
  return symbolKey(exchangeCode, symbolCode);
}
