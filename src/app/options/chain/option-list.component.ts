/*
 * Shows the calls and puts on the symbol that the widget follows, and leads from a selected row to
 * an order ticket. One chain state, made here, is shared: the field in the header writes its
 * strike limit, the table below draws from it, and the methods read its underlying and its chosen
 * expiry. On a mobile device a button can also open the option chain view of the same underlying.
 */
import { Component, computed, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { chainFields, phoneFields } from './chain-columns';
import { ChosenOptions } from './chosen-option';
import { ChosenRow, rightClickOptions } from './contract-menu';
import { strikeLimits } from './near-money';
import { OptionChainComponent } from './option-chain.component';
import { OptionChainState } from './option-chain-state';

/** The calls and puts on a symbol, among the tabs of its page. */
@Component({
  selector: 'app-option-list',
  imports: [OptionChainComponent, SelectFieldComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>
        <span class="muted" aria-hidden="true">{{ texts.STRIKES_NEAR_PRICE }}</span>
        <app-select-field
          class="limit"
          [aria-label]="texts.STRIKES_NEAR_PRICE"
          [options]="strikesList()"
          [(value)]="chain.selectedStrike"
        />
        @if (canCombine()) {
          <span class="grow"></span>
          <button type="button" class="btn" (click)="showStrategies()">{{ texts.OPTION_STRATEGIES }}</button>
        }
      </widget-header>
      <widget-body>
        <app-option-chain [state]="chain" [menuItems]="menuItems" (rowSelected)="openTicket($event)" />
      </widget-body>
    </widget-holder>
  `,
  styles: `
    .limit {
      width: 80px;
    }
    app-option-chain {
      height: 100%;
    }
  `,
})
export class OptionListComponent extends BaseWidgetComponent {
  private readonly chosenOptions = inject(ChosenOptions);
  private readonly orderTickets = inject(OrderTickets);
  private readonly symbolPopups = inject(SymbolPopups);
  /**
   * The columns are settled once, while the component is built. The base class is constructed
   * first, so isMobileDevice can already be read here.
   */
  protected readonly chain = new OptionChainState(followSymbol(), this.isMobileDevice ? phoneFields : chainFields);
  protected readonly menuItems = rightClickOptions;
  protected readonly strikesList = computed(() => strikeLimits(this.texts));

  /** Phones have no other way from here to what is ordered together, or written. */
  protected readonly canCombine = computed(() => {
    // False as long as there is no underlying; canOpen is asked only on a mobile device and with a
    // stock at hand.
    const stock = this.chain.baseObj();
    return this.isMobileDevice && !!stock && this.symbolPopups.canOpen(WidgetTypes.OptionChain, stock);
  });

  protected showStrategies(): void {
    // Read anew at the click; without an underlying nothing opens.
    const stock = this.chain.baseObj();
    if (stock) this.symbolPopups.openView(WidgetTypes.OptionChain, stock);
  }

  protected openTicket(chosen: ChosenRow): void {
    // A row may yield no order for the chosen expiry, and then no ticket opens. Otherwise the
    // ticket gets the contract's stock together with the order made for it, and nothing here waits
    // for it.
    const option = this.chosenOptions.orderOf(this.chain.selectedExpiry(), chosen);
    if (option) void this.orderTickets.openOptionTicket(option.contract.stockEntity, option.optionOrder);
  }
}
