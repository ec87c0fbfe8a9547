/*
 * Joins the chain of an underlying with the choices above it and an order ticket. One
 * OptionChainState, made here, holds expiry, strategy, columns and prices for the parts of the
 * screen. A clicked row sets the strategy and becomes an option, which goes into the ticket beside
 * the tables if there is room, or else to the order ticket service. The option is also stored per
 * underlying in LeftChains, from where it is taken up again on return.
 */
import { Component, ElementRef, computed, effect, inject, linkedSignal } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { OptionStrategyType } from '@protocol/codes/options';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OptionOrderTicketMode } from '@app/constants/order-tickets';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { openingSide } from '@app/stores/trading/options/strategy-terms';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { strategyChoices } from '@app/widget-framework/line-chart/strategy-choices';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { chooseSymbol } from '@app/widget-framework/widget/found-symbol';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { measuredWidth } from '@app/widget-framework/widget/measured-width';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { chainFields, fieldsOf, nameOf, phoneFields } from './chain-columns';
import { ChosenOption, ChosenOptions } from './chosen-option';
import { ChosenRow } from './contract-menu';
import { KnownUnderlyingsComponent } from './known-underlyings.component';
import { LeftChains } from './left-chains';
import { strikeLimits } from './near-money';
import { OptionChainComponent } from './option-chain.component';
import { OptionChainState } from './option-chain-state';
import { TicketFocus } from './ticket-focus';
import { UnderlyingHeaderComponent } from './underlying-header.component';

/** From here on the ticket stands beside the tables. */
const ROOM_FOR_TICKET = 900;

/** The options on a symbol: the underlying, what to show of its chain, and the ticket for the strike that was clicked. */
@Component({
  selector: 'app-option-chain-panel',
  imports: [
    IconButtonComponent,
    KnownUnderlyingsComponent,
    MatMenuTrigger,
    MenuPanelComponent,
    OptionChainComponent,
    SelectFieldComponent,
    UnderlyingHeaderComponent,
    ViewSlotComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './option-chain-panel.component.html',
  styleUrl: './option-chain-panel.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class OptionChainPanelComponent extends WidgetModeComponent {
  private readonly chosenOptions = inject(ChosenOptions);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly leftChains = inject(LeftChains);
  private readonly orderTickets = inject(OrderTickets);
  private readonly width = measuredWidth();
  /**
   * Must be made in a field initialiser, because the state injects services and registers effects.
   * The last argument says that this screen has a choice of strategy, so the strategy is stored
   * and restored along with the expiry.
   */
  protected readonly chain = new OptionChainState(
    followSymbol(),
    this.isMobileDevice ? phoneFields : chainFields,
    true,
  );

  protected readonly focus = new TicketFocus();
  protected readonly ticketView = WidgetTypes.OptionOrderTicket;

  protected readonly strategyList = computed(() => strategyChoices(this.texts));
  protected readonly strikesList = computed(() => strikeLimits(this.texts));
  protected readonly columnEntries = computed((): readonly MenuEntry[] => {
    const visible = this.chain.visibleColumns();
    // Only fields that the current strategy has are offered; visible fields outside it stay in the
    // list untouched.
    return fieldsOf(this.chain.selectedStrategy()).map(field => {
      const [name, checked] = [this.texts[nameOf(field) ?? ''] ?? '', visible.includes(field)];
      const others = visible.filter(other => other !== field);
      const action = () => {
        // Sets a new array, as the signal would not notice a change inside the old one. With bid
        // and ask visible, switching off bid leaves ask; switching it on again puts it at the end.
        // The entries are then computed anew with the new check marks.
        this.chain.visibleColumns.set(checked ? others : [...others, field]);
      };
      return { name, checked, isSwitch: true, staysOpen: true, action };
    });
  });

  /**
   * All four conditions are signals or fixed for the device, so the ticket comes and goes as the
   * panel is resized or another expiry lies on a closed market.
   */
  protected readonly hasTicket = computed(
    () =>
      !this.isMobileDevice &&
      this.width() >= ROOM_FOR_TICKET &&
      !this.chain.isClosed() &&
      this.orderTickets.canOpen(WidgetTypes.OptionOrderTicket),
  );
  /** In the ticket beside the tables; another underlying has a ticket of its own. Who comes back to the page finds his. */
  private readonly selectedOption = linkedSignal<SymbolPair | undefined, ChosenOption | undefined>({
    source: this.chain.selectedSymbol,
    // Only when no underlying went before, as on opening the page, is the stored option looked up.
    // A direct change from one underlying to another starts with an empty ticket, even if an
    // option was left there.
    computation: (underlying, previous) => (previous?.source ? undefined : this.leftChains.find(underlying)?.option),
  });
  /**
   * Stays undefined without an option. Once an order is placed, the callback hands over to the
   * focus helper, whose remember was called when a clicked row filled the ticket.
   */
  protected readonly ticketInputs = computed(() => {
    const option = this.selectedOption();
    const ordered = () => {
      this.focus.goBackAfterOrder();
    };
    return option && { ...option, ordered, orderTicketMode: OptionOrderTicketMode.EmbeddedMode };
  });

  constructor() {
    super();
    // The state already follows the symbol of the panel. If that is a contract, its underlying is
    // another symbol and has to be followed as well.
    followSymbol({ symbol: this.chain.selectedSymbol });
    effect(() => {
      // The option is read before anything is stored, so the one left earlier is found before it
      // is written again. An undefined option is stored too and clears the old one, while expiry
      // and strategy survive because leave merges.
      const [underlying, option] = [this.chain.selectedSymbol(), this.selectedOption()];
      if (underlying) this.leftChains.leave(underlying, { option });
    });
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  /** The button that was pressed goes with the offer; on a tablet the field would call its keyboard. */
  protected showUnderlying(stock: StockEntity): void {
    chooseSymbol(this, stock);
    const search = this.isMobileDevice ? 'button.input' : 'input';
    if (!this.isTabletDevice) this.element.querySelector<HTMLElement>(search)?.focus();
  }

  protected onRowSelected(chosen: ChosenRow): void {
    // Set directly and not through onStrategyChange, which would also rewrite the order of the
    // option now in the ticket.
    this.chain.selectedStrategy.set(chosen.strategy);
    const option = this.chosenOptions.orderOf(this.chain.selectedExpiry(), chosen);
    // Where no order can be made of the cell, the ticket keeps what it had, though the tables
    // already show the strategy of the cell.
    if (option) this.loadOptionOrderTicket(option);
  }

  /** The ticket beside the tables is for the same strategy as they are. */
  protected onStrategyChange(selectedStrategy: OptionStrategyType): void {
    this.chain.selectedStrategy.set(selectedStrategy);
    const { contract } = this.selectedOption() ?? {};
    if (!contract) return;
    // The contract stays, but the order is built afresh with the opening side of the new strategy;
    // a closing side or other details from the clicked cell do not carry over.
    const optionOrder = { orderSide: openingSide(selectedStrategy), selectedStrategy };
    this.selectedOption.set({ contract, optionOrder });
  }

  private loadOptionOrderTicket(option: ChosenOption): void {
    // Decided at the moment of the click. When the ticket opens elsewhere, selectedOption is left
    // alone, so nothing new is stored for the underlying.
    if (this.hasTicket()) {
      this.selectedOption.set(option);
      this.focus.remember();
    } else void this.orderTickets.openOptionTicket(option.contract.stockEntity, option.optionOrder);
  }
}
