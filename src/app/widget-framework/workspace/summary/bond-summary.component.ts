/*
 * Stacks the view slots of a bond and hands them the symbol, the widget and the area it got from
 * its parent. Which slots appear depends on the view loaders: chart, pricing and ticket are left
 * out when there is no loader for them, while the quote has its slot in any case. The ticket also
 * needs the one-stop switch.
 */
import { Component, inject, input } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ViewSlotComponent } from '../../view-slot/view-slot.component';

/** A bond on one page: its price history, its prices now, its details, and its ticket where it is traded. */
@Component({
  selector: 'app-bond-summary',
  imports: [ViewSlotComponent],
  template: `
    @if ('fixedIncomeChart' in views) {
      <app-view-slot
        view="fixedIncomeChart"
        [inputs]="{
          isMidPriceChart: true,
          chartMarginLeft: profileChartMargin(),
          exgStock: exgStock(),
          widgetId: widgetId(),
          outletId: outletId(),
        }"
      />
    }
    @if ('fixedIncomePricing' in views) {
      <app-view-slot
        view="fixedIncomePricing"
        [inputs]="{ exgStock: exgStock(), widgetId: widgetId(), outletId: outletId() }"
      />
    }
    <app-view-slot
      [view]="detailQuote"
      [inputs]="{
        isOneStopTrade: true,
        exgStock: exgStock(),
        widgetId: widgetId() ?? detailQuote,
        outletId: outletId(),
      }"
    />
    @if (isOneStopTrading() && ticket in views) {
      <!-- Each bond has a ticket of its own: it reads its symbol only once. -->
      @for (exgStock of [exgStock()]; track exgStock?.join()) {
        <app-view-slot [view]="ticket" [inputs]="{ exgStock, isOneStopTrading: true, outletId: outletId() }" />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-2);
      overflow: hidden auto;
    }
  `,
})
export class BondSummaryComponent {
  /**
   * Joined to a text such as "KAD,AVRB" it is the key of the ticket, so another bond gets a new
   * ticket instead of new inputs.
   */
  readonly exgStock = input<SymbolPair>();
  /**
   * Off by default, so a parent that does not set it shows the bond without a ticket.
   */
  readonly isOneStopTrading = input(false);
  /** Of the workspace area around; a page of its own has none. */
  readonly widgetId = input<string>();
  readonly outletId = input<string>();
  /** Pixels left for the price axis. */
  readonly profileChartMargin = input(0);

  protected readonly views = inject(VIEW_LOADERS);
  /**
   * Held as a member because a template can not reach an imported enum; it also serves as the
   * widget id when there is none from an area.
   */
  protected readonly detailQuote = WidgetTypes.DetailQuote;
  protected readonly ticket = WidgetTypes.FixedIncomeOrderTicket;
}
