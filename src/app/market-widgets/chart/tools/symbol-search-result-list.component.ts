/*
 * Draws a button for each of the first symbols in a given list and hands the whole found symbol
 * back when one is pressed. The list and its limit come in as inputs, `shown` cuts the one by the
 * other, and the template loops over the result or says that there are none. Nothing is searched
 * or charted here; that is left to whoever listens to the output.
 */
import { Component, computed, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DisplayExchangeCodePipe, SubmarketsDisplayCodePipe } from '@app/stores/formatting/symbol-pipes';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { FoundSymbol } from '@app/widget-framework/symbol-search-field/quick-symbol-search';

/** The first of the symbols that a search has found, a line each. */
@Component({
  selector: 'app-symbol-search-result-list',
  imports: [DisplayExchangeCodePipe, NoDataAvailableComponent, SubmarketsDisplayCodePipe],
  template: `
    @for (symbol of shown(); track symbol.exchangeCode + symbol.symbolCode) {
      @let exchange = symbol.exchangeCode | displayExchangeCode;
      <button type="button" class="menu__item" [title]="symbol.shortDesc ?? ''" (click)="onSelectSymbol.emit(symbol)">
        <span class="cut">
          <b class="sym">{{ symbol.dispCode ?? symbol.symbolCode }}</b>
          @if (exchange) {
            <span class="muted"> - {{ exchange }}</span>
          }
          <span class="muted">{{
            { exchangeCode: symbol.exchangeCode, marketID: symbol.marketID ?? '' } | submarkesDisplayCode: '|'
          }}</span>
        </span>
        <span class="name muted cut">{{ symbol.shortDesc }}</span>
      </button>
    } @empty {
      <app-no-data-available [isSearchImage]="true" [message]="texts.NO_RESULTS" />
    }
  `,
  styles: `
    .name {
      text-align: end;
    }
  `,
})
export class SymbolSearchResultListComponent {
  readonly symbolList = input.required<readonly FoundSymbol[]>();
  /**
   * With Infinity `slice` runs to the end, so a parent that sets no limit gets the whole list.
   */
  readonly resultsLimtTo = input(Infinity);
  readonly onSelectSymbol = output<FoundSymbol>(); // eslint-disable-line @angular-eslint/no-output-on-prefix -- its name

  protected readonly texts = injectTexts();
  /**
   * Keeps the order of the search. With a limit of 8, 3 hits are all shown and 20 are cut to 8.
   */
  protected readonly shown = computed(() => this.symbolList().slice(0, this.resultsLimtTo()));
}
