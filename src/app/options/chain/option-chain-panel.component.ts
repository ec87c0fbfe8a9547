import { Component, computed, inject, linkedSignal } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { OptionStrategyType } from '@protocol/codes/options';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { OptionOrderTicketMode } from '@app/constants/order-tickets';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { measuredWidth } from '@app/widget-framework/widget/measured-width';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { chainFields, fieldsOf, nameOf, phoneFields } from './chain-columns';
import { ChosenOption, chooseOption, strategyOfCell } from './chosen-option';
import { STRIKE_LIMITS } from './near-money';
import { OptionChainComponent } from './option-chain.component';
import { ClickedCell } from './option-chain-grid.component';
import { OptionChainState } from './option-chain-state';
import { UnderlyingHeaderComponent } from './underlying-header.component';

/** From here on the ticket stands beside the tables. */
const ROOM_FOR_TICKET = 900;

const strategies = [
  OptionStrategyType.LongCall,
  OptionStrategyType.LongPut,
  OptionStrategyType.LongStraddle,
  OptionStrategyType.LongStrangle,
  OptionStrategyType.ShortPut,
  OptionStrategyType.CoveredCall,
];

/** The options on a symbol: the underlying, what to show of its chain, and the ticket for the strike that was clicked. */
@Component({
  selector: 'app-option-chain-panel',
  imports: [
    IconButtonComponent,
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
  private readonly orderTickets = inject(OrderTickets);
  private readonly width = measuredWidth();
  protected readonly chain = new OptionChainState(followSymbol(), this.isMobileDevice ? phoneFields : chainFields);

  protected readonly ticketView = WidgetTypes.OptionOrderTicket;

  protected readonly strategyList = computed(() =>
    strategies.map(value => ({ value, viewValue: this.texts[`OPTION_STRATEGY_${value}`] ?? '' })),
  );
  protected readonly strikesList = computed(() =>
    STRIKE_LIMITS.map(value => ({ value, viewValue: value === AllOption.All ? this.texts.ALL : String(value) })),
  );
  protected readonly columnEntries = computed((): readonly MenuEntry[] => {
    const visible = this.chain.visibleColumns();
    return fieldsOf(this.chain.selectedStrategy()).map(field => {
      const [name, checked] = [this.texts[nameOf(field) ?? ''] ?? '', visible.includes(field)];
      const others = visible.filter(other => other !== field);
      const action = () => {
        this.chain.visibleColumns.set(checked ? others : [...others, field]);
      };
      return { name, checked, isSwitch: true, staysOpen: true, action };
    });
  });

  protected readonly hasTicket = computed(
    () =>
      !this.isMobileDevice &&
      this.width() >= ROOM_FOR_TICKET &&
      this.orderTickets.canOpen(WidgetTypes.OptionOrderTicket),
  );
  /** In the ticket beside the tables; another underlying has a ticket of its own. */
  private readonly selectedOption = linkedSignal<unknown, ChosenOption | undefined>({
    source: this.chain.selectedSymbol,
    computation: () => undefined,
  });
  protected readonly ticketInputs = computed(() => {
    const option = this.selectedOption();
    return option && { ...option, orderTicketMode: OptionOrderTicketMode.EmbeddedMode };
  });

  constructor() {
    super();
    followSymbol({ symbol: this.chain.selectedSymbol });
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected onCellClicked(cell: ClickedCell): void {
    const strategy = strategyOfCell(this.chain.selectedStrategy(), cell);
    if (!strategy) return;
    this.chain.selectedStrategy.set(strategy);
    const option = chooseOption(this.chain.selectedExpiry(), cell.row, strategy);
    if (option) this.loadOptionOrderTicket(option);
  }

  private loadOptionOrderTicket(option: ChosenOption): void {
    if (this.hasTicket()) this.selectedOption.set(option);
    else void this.orderTickets.openOptionTicket(option.contract.stockEntity, option.optionOrder);
  }
}
