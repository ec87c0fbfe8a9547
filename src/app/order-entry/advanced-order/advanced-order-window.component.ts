/*
 * Lets the customer edit a condition or a bracket in a dialog that works directly on the given
 * ticket. It puts nothing back itself: its result only tells the opener whether to keep the
 * changes, and anything but true means no. OK first checks the fields that belong to this window.
 */
import { Component, ElementRef, Injector, inject, input, viewChild } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AdvancedOrderType } from '@app/stores/trading/tickets/order-conditions';
import { OrderField } from '@app/stores/trading/tickets/order-problems';
import { leadToWrongField } from '@app/widget-framework/shared-controls/first-wrong-field';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { AdvancedOrderComponent } from './advanced-order.component';

/**
 * Problems in other fields of the ticket, which can't be reached from this window, don't keep it
 * open.
 */
const ownFields: ReadonlySet<OrderField> = new Set(['condition', 'takeProfit', 'stopLoss']);

/** Condition or bracket in a window of its own, for tickets without room for them. It closes with true to keep them. */
@Component({
  selector: 'app-advanced-order-window',
  imports: [AdvancedOrderComponent, MatButtonModule, MatDialogTitle],
  template: `
    <h2 mat-dialog-title>{{ selectedType() === 'Bracket' ? texts.BRACKET_ORD : texts.ADVANCED_ORD }}</h2>
    <form (submit)="$event.preventDefault(); save()">
      <app-advanced-order class="dialog__body" [ticket]="ticket()" [selectedType]="selectedType()" />
      @if (!panel()?.isConfiguring()) {
        <div class="dialog__actions">
          <button matButton="outlined" type="button" (click)="clearAdvancedOrder()">{{ texts.BTN_CANCEL }}</button>
          <button matButton="filled" type="submit">{{ texts.BTN_OK }}</button>
        </div>
      }
    </form>
  `,
})
export class AdvancedOrderWindowComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();
  readonly selectedType = input.required<AdvancedOrderType>();

  protected readonly texts = injectTexts();
  /**
   * Undefined until the panel has been created, so the template reads it with a question mark and
   * shows the buttons meanwhile. They go while the panel is configuring.
   */
  protected readonly panel = viewChild(AdvancedOrderComponent);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);

  protected clearAdvancedOrder(): void {
    this.dialogRef.close(false);
  }

  /** Levels that can't be are told here, where they can be mended. */
  protected save(): void {
    // One problem among the own fields is enough to keep the window open and lead to the field;
    // without any, the changes stay on the ticket.
    if (this.ticket().entry.validateOrder(ownFields).length) leadToWrongField(() => this.element, this.injector);
    else this.dialogRef.close(true);
  }
}
