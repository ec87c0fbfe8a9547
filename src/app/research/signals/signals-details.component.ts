/*
 * Finds the signal that the query parameters name and shows it with its stock. The address gives
 * the symbol pair and the id; the pair leads to the answer of SymbolSignals, and the id picks one
 * record out of it. The stock, the signal and the state are all derived from that one pair.
 */
import { Component, computed, inject } from '@angular/core';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { FirstFieldDirective } from '@app/widget-framework/shared-controls/first-field.directive';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { symbolInAddress } from '@app/widget-framework/widget/symbol-of';
import { SignalOrderButtonComponent } from './signal-order-button.component';
import { SignalsDetailsFullTileComponent } from './signals-details-full-tile.component';
import { SignalsDetailsMiniTileComponent } from './signals-details-mini-tile.component';
import { SymbolSignals } from './symbol-signals.service';

/** One signal, named by the address, with the order that it suggests. */
@Component({
  selector: 'app-signals-details',
  imports: [
    DataStateComponent,
    FirstFieldDirective,
    IconButtonComponent,
    SignalOrderButtonComponent,
    SignalsDetailsFullTileComponent,
    SignalsDetailsMiniTileComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './signals-details.component.html',
  styleUrl: './signals-details.component.scss',
})
export class SignalsDetailsComponent extends BaseWidgetComponent {
  private readonly signals = inject(SymbolSignals).symbols;
  /** The header of the application has a way back; the workstation has none. */
  protected readonly hasWayBack = !inject(ShownPage, { optional: true });

  private readonly pair = computed(() => symbolInAddress(this.queryParams));
  protected readonly stock = followSymbol({ symbol: this.pair });
  /**
   * Undefined as long as there is no pair, no entity for it, or no record with this id among those
   * that have come.
   */
  protected readonly signalDetails = computed(() => {
    const { id } = this.queryParams;
    return this.ask()
      ?.live()
      .records.find(({ _id }) => _id === id);
  });
  /**
   * The state is that of the answer for the whole symbol, not of the single signal: signalDetails
   * can be undefined although records are there. Without a pair nothing can be asked for, so it is
   * 'none' at once.
   */
  protected readonly state = computed(() => {
    const pair = this.pair();
    return pair ? emptyState(this.signals.stateOf(pair)) : 'none';
  });

  /**
   * Gives the entity that holds the signals of the symbol, or undefined where the address names
   * none.
   */
  protected ask() {
    const pair = this.pair();
    return pair && this.signals.get(pair);
  }
}
