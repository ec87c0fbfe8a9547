/*
 * Offers two buttons that act on the ticket passed in: one opens a chart of its symbol in a
 * dialog, the other calls the ticket's own reset. Neither keeps state here; whether they can be
 * pressed is read from the ticket, so the chart waits for a stock and the reset is blocked once
 * the order is submitted.
 */
import { Component, inject, input } from '@angular/core';
import { ChartContainerId } from '@app/constants/charts';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { LiteOrderTicketBase } from './lite-order-ticket-base';

/** In the title of a full ticket: the chart of its symbol, and a new start. */
@Component({
  selector: 'app-ticket-actions',
  imports: [IconButtonComponent],
  template: `
    @if (hasChart) {
      <button
        appIconButton="uni-chart"
        [aria-label]="texts.CHART"
        [disabled]="!ticket().stockObj()"
        (click)="invokeChart()"
      ></button>
    }
    <button
      appIconButton="refresh-cw"
      [aria-label]="texts.RESET_ORDER"
      [disabled]="ticket().orderEntity.isOrderSubmitted"
      (click)="ticket().onClickReset()"
    ></button>
  `,
  styles: ':host { display: contents; }',
})
export class TicketActionsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  /**
   * Decided once, at creation: without a loader under this key the chart button is left out. The
   * key has to match the one opened below.
   */
  protected readonly hasChart = 'lightChart' in inject(VIEW_LOADERS);
  protected readonly texts = injectTexts();
  private readonly dialogRenderService = inject(DialogRenderService);

  /** A click beside it doesn't close it: the customer types his order while he looks at it. */
  protected invokeChart(): void {
    // Read at the moment of the click, so the dialog gets the symbol that the order has then. The
    // button is disabled without a stock, which is why nothing is checked here.
    const { exchangeCode, symbolCode } = this.ticket().orderEntity;
    const data = {
      mainTitle: 'CHART',
      secondaryTitle: this.ticket().symbolName,
      chartID: ChartContainerId.AdvanceOrderTicketChart,
      exgSym: [exchangeCode, symbolCode],
      popupMode: true,
    };
    this.dialogRenderService.open('lightChart', data, 'orderChart');
  }
}
