import { Component, Input, computed, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { ViewSlotComponent } from '../../view-slot/view-slot.component';
import { BaseWidgetComponent } from '../../widget/base-widget.component';
import { WIDGET_FRAME } from '../../widget/frame-pieces';
import { componentsOf } from '../layout-file';
import { BondSummaryComponent } from '../summary/bond-summary.component';

/** The member of the institution's layout that names what stands beside the order book. */
const ONE_STOP = 'oneStopTrade';
const SHIPPED = [WidgetTypes.DetailQuote, WidgetTypes.LiteOrderTicket];
const WORKSTATION_TICKETS: readonly WidgetTypes[] = [WidgetTypes.LiteOrderTicket, WidgetTypes.AdvOrderTicket];
const TICKETS: readonly WidgetTypes[] = [...WORKSTATION_TICKETS, WidgetTypes.OrderTicket];

/** The tickets of the workstation give way to the one of the classic frame. */
function classicOf(widget: WidgetTypes): WidgetTypes {
  return WORKSTATION_TICKETS.includes(widget) ? WidgetTypes.OrderTicket : widget;
}

/** Contracts are ordered in a ticket of their own, which looks them up first. */
function ticketOfContract(widget: WidgetTypes): WidgetTypes {
  return TICKETS.includes(widget) ? WidgetTypes.DynamicOrderTikect : widget;
}

/** A symbol and the trading in it side by side: as a page, or in an area of a workspace. */
@Component({
  selector: 'app-one-stop-trading',
  imports: [BondSummaryComponent, ViewSlotComponent, WIDGET_FRAME],
  templateUrl: './one-stop-trading.component.html',
  styles: `
    .one-stop {
      position: absolute;
      inset: 0;
    }

    .is-without-depth {
      grid-template-columns: minmax(0, 1.12fr) minmax(0, 1fr);
    }
  `,
})
export class OneStopTradingComponent extends LayoutBaseComponent {
  /** The header shows the symbol. */
  @Input() showSymbol = false;

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly views = inject(VIEW_LOADERS);

  private readonly assetClass = computed(
    () => this.exgStock && this.exchangeDataStore.getOrAddStock(this.exgStock).live().assetClass,
  );
  protected readonly isFixedIncome = computed(() => this.assetClass() === AssetClassTypes.FixedIncome);
  /** A page shows options like shares, and so does an area as long as there is no profile of options. */
  protected readonly isOption = computed(
    () => !!this.outletId && this.assetClass() === AssetClassTypes.Options && 'optionProfileOverview' in this.views,
  );
  protected readonly isOBDisabled = computed(() => {
    if (!this.exgStock) return true;
    const exchange = this.exchangeDataStore.getOrAddExchange(this.exgStock[0]).live();
    const kinds = [ExchangeFeature.MarketDepthByPrice, ExchangeFeature.MarketDepthByOrder];
    return !kinds.some(kind => exchange.isWindowTypeEnabled(kind));
  });
  protected readonly blocks = computed(() => {
    const chosen = componentsOf(this.widgetLibraryService.componentsInEachWidget, ONE_STOP);
    const widgets = chosen.length ? chosen.map(({ widgetId }) => widgetId) : SHIPPED;
    const [first, ...others] = this.enableFaceLift ? widgets : widgets.map(classicOf);
    return { first, others: this.hasOptionTicket() ? others.map(ticketOfContract) : others };
  });
  private readonly hasOptionTicket = computed(
    () => this.assetClass() === AssetClassTypes.Options && WidgetTypes.OptionOrderTicket in this.views,
  );

  /** What comes with the symbol, for instance the side of an order, goes to the blocks too. */
  protected override onSymbolChange(
    _previous: SymbolPair | undefined,
    current: SymbolPair,
    event?: SymbolChange,
  ): void {
    for (const block of this.childrenComponents) {
      if (block instanceof BaseWidgetComponent) block.changeSymbol(current, event);
    }
  }

  /** In an area the blocks are one widget for the link colours; on a page each stands for itself. */
  protected inputsOf(view: ViewId): Readonly<Record<string, unknown>> {
    const { exgStock, outletId } = this;
    const widgetId = outletId ? this.widgetId : view;
    return {
      exgStock,
      outletId,
      widgetId,
      isWidgetMode: true,
      isOneStopTrade: !outletId, // an area has room for the ranges
      isOneStopTrading: true,
    };
  }
}
