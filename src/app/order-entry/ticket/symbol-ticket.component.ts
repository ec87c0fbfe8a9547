/*
 * Lays out a ticket around the fields that its parent projects, and moves the keyboard focus into
 * them. The ticket passed in holds the state: from it the template chooses between the
 * confirmation steps, a replacement for a symbol that can't be ordered, and the form. The form
 * element is therefore destroyed and built anew as the order moves in and out of its steps. An
 * effect after rendering watches for a new form element, or for a symbol just found, and decides
 * whether the first input gets the focus.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DOCUMENT,
  ElementRef,
  TemplateRef,
  afterRenderEffect,
  contentChild,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { KeysForTicket } from '@app/widget-framework/order-tickets/keys-for-ticket.service';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { SymbolForm } from '@app/widget-framework/symbol-search-field/symbol-form';
import { OrderTicketSymbolHeaderComponent } from '../form/order-ticket-symbol-header.component';
import { OrderStepsComponent } from '../steps/order-steps.component';
import { LiteOrderTicketBase } from './lite-order-ticket-base';
import { NoTicketComponent } from './no-ticket.component';
import { TicketFrameComponent } from './ticket-frame.component';

/**
 * What every ticket for a symbol is made of: its symbol, its steps, and the form, whose fields the ticket gives as a
 * template: `<app-symbol-ticket [ticket]="this"><ng-template>...</ng-template></app-symbol-ticket>`.
 */
@Component({
  selector: 'app-symbol-ticket',
  providers: [{ provide: SymbolForm, useExisting: SymbolTicketComponent }],
  imports: [
    DelayedChipComponent,
    NgTemplateOutlet,
    NoTicketComponent,
    OrderStepsComponent,
    OrderTicketSymbolHeaderComponent,
    TicketFrameComponent,
  ],
  template: `
    @let ticket = this.ticket();
    @let order = ticket.orderEntity;
    @let texts = ticket.texts;
    <app-ticket-frame
      [class.is-in-area]="!ticket.invokeAsPopup && !ticket.isMobileDevice"
      [ticket]="ticket"
      [heading]="order.isAmendOrder ? texts.AMEND_ORDER : texts.ORDER_TICKET"
      [symbolName]="ticket.symbolName"
    >
      <ng-content select="[titleAction]" ngProjectAs="[titleAction]" />
      @if (order.isConfirmationMode && !ticket.isOneStopTrading) {
        <app-order-steps
          [order]="order"
          [steps]="ticket.steps"
          [outletId]="ticket.outletId"
          [isClassic]="ticket.isClassic"
          (submitted)="ticket.onStepSubmitted($event)"
        />
      } @else {
        @if (!ticket.isOneStopTrading) {
          <app-order-ticket-symbol-header [ticket]="ticket" />
        }
        @if (ticket.isRefused() || !ticket.exgStock || !ticket.isTradable()) {
          <app-no-ticket [symbol]="ticket.exgStock" />
        } @else if (ticket.stockObj()) {
          <form #form class="ticket" [id]="ticket.uniqueId" (submit)="$event.preventDefault(); ticket.onClickSubmit()">
            @if (ticket.isOneStopTrading) {
              <p class="ticket__share">
                <span class="sym strong">{{ ticket.symbolName }}</span>&ngsp;
                @if (ticket.stockObj(); as stock) {
                  <app-delayed-chip [symbol]="[stock.exchangeCode, stock.symbolCode]" />
                }
                {{ ticket.companyName }}
              </p>
            }
            <ng-container [ngTemplateOutlet]="fields()" />
          </form>
        }
      }
    </app-ticket-frame>
  `,
})
export class SymbolTicketComponent implements SymbolForm {
  readonly ticket = input.required<LiteOrderTicketBase>();
  /**
   * Drawn without a context of its own, so the fields reach their ticket through the parent's
   * template. Required: reading it fails if the parent projects no template.
   */
  protected readonly fields = contentChild.required(TemplateRef);
  private readonly keysForTicket = inject(KeysForTicket);
  /**
   * Undefined while the steps or the replacement are shown, since the form stands in a branch of
   * the template.
   */
  private readonly form = viewChild<ElementRef<HTMLElement>>('form');
  /** A symbol was found in the ticket itself: now he types how much of it. */
  private readonly isQuantityNext = signal(false);

  constructor() {
    // Whoever opens a ticket types the quantity first; so does he who comes back from its steps, which had the focus.
    let shown: HTMLElement | undefined;
    // Set only while there is no form, and kept until the next one appears. A one-stop ticket
    // keeps its form during confirmation, so this stays false there.
    let wasInSteps = false;
    const document = inject(DOCUMENT);
    afterRenderEffect(() => {
      const { invokeAsPopup, isSymbolAvailable, isTouchDevice, orderEntity } = this.ticket();
      const form = isSymbolAvailable() ? this.form()?.nativeElement : undefined;
      // Read before the early return, so that the effect keeps depending on it and runs again when
      // a symbol is found while the same form stays.
      const isQuantityNext = this.isQuantityNext();
      if (!form) wasInSteps ||= orderEntity.isConfirmationMode;
      // Without a form the request for the quantity stays pending until one is drawn. With a form
      // already handled, only such a request gets past here.
      if (!form || (form === shown && !isQuantityNext)) return;
      // When a focused element is removed, the focus falls back to the body. Any other active
      // element means that the user is busy elsewhere, and it keeps the focus.
      const isFree = !shown || document.activeElement === document.body;
      const isExpected = invokeAsPopup || (wasInSteps && !isTouchDevice); // a finger would bring up the keyboard
      shown = form;
      wasInSteps = false;
      // This runs the effect once more, but by then the form equals the one shown and the request
      // is false, so it returns early.
      this.isQuantityNext.set(false);
      // Takes the first input in the form, so the projected fields have to begin with the
      // quantity. Example: a ticket on the page, not a popup, gets no focus when first drawn, but
      // does on return from its steps without a touch screen.
      const field = isQuantityNext || (isExpected && isFree) ? form.querySelector('input') : undefined;
      field?.focus();
      field?.select();
    });
  }

  onSymbolFound(): void {
    this.keysForTicket.expect();
    this.isQuantityNext.set(true);
  }
}
