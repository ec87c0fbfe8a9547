import {
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradingMatrixEntityType, TradingMatrixRow } from '@app/stores/market-data/trades/trading-matrix';
import { TradingMatrixDataStore } from '@app/stores/market-data/trades/trading-matrix-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';

/** What waits and what has been traded at each price of a symbol. */
@Component({
  selector: 'app-trading-matrix',
  imports: [
    DataStateComponent,
    DelayedChipComponent,
    NoDataAvailableComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './trading-matrix.component.html',
  styleUrl: './trading-matrix.component.scss',
})
export class TradingMatrixComponent extends WidgetModeComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradingMatrixDataStore = inject(TradingMatrixDataStore);
  private readonly table = viewChild<ElementRef<HTMLElement>>('table');

  protected readonly sides = TradingMatrixEntityType;
  protected readonly stockEntity = followSymbol();
  /** Undefined until something is known of the symbol. */
  protected readonly rows = signal<readonly TradingMatrixRow[] | undefined>(undefined);
  /** The customer reads elsewhere: until then the last price stays in sight. */
  protected readonly isMoved = signal(false);

  /** Why there is no matrix; undefined where there can be one. */
  protected readonly reason = computed(() => {
    const stock = this.stockEntity()?.live();
    if (!stock) return undefined;
    this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live();
    return this.priceHelperService.getWidgetNoDataMessage(
      stock.exchangeCode,
      ExchangeFeature.TradingMatrix,
      stock.assetClass,
    );
  });
  /** The customer sees only what was traded. */
  protected readonly isWithoutBook = computed(() => {
    const stock = this.stockEntity();
    return !!stock && !this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live().hasBooks;
  });
  protected readonly maxVolume = computed(() => Math.max(0, ...(this.rows() ?? []).map(({ volume }) => volume)));

  constructor() {
    super();
    whileInView(release => {
      const stock = this.stockEntity();
      if (!stock || !this.stockEntity.isKnown() || this.reason() !== undefined) return;
      release(untracked(() => this.follow([stock.exchangeCode, stock.symbolCode])));
    });
    afterRenderEffect(() => {
      if (!this.rows()?.length || this.isMoved()) return;
      untracked(() => {
        this.showLastPrice();
      });
    });
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected writePrice(price: number): string {
    return formatPriceValue(price, this.stockEntity()?.decimalPlaces);
  }

  protected writeQuantity(quantity: number | '-'): string {
    return quantity === '-' || quantity === 0 ? '' : formatQtyValue(quantity);
  }

  private follow(symbol: SymbolPair): () => void {
    const updates = this.tradingMatrixDataStore.getTradingMatrixData(symbol).subscribe(rows => {
      this.rows.set(rows);
    });
    return () => {
      updates.unsubscribe();
      this.rows.set(undefined);
      this.isMoved.set(false);
    };
  }

  /** The trades of the day come bit by bit, and each may bring prices above the last one. */
  private showLastPrice(): void {
    const last = this.stockEntity()?.lastTradePrice ?? 0;
    const index = this.rows()?.findIndex(({ price }) => price <= last) ?? -1;
    const table = this.table()?.nativeElement;
    const row = table?.querySelectorAll<HTMLElement>('[role=row]')[index + 1]; // after the header
    if (!table || !row) return;
    const distance = row.offsetTop - table.scrollTop - table.clientHeight / 2;
    if (Math.abs(distance) > table.clientHeight / 4) table.scrollTop += distance;
  }
}
