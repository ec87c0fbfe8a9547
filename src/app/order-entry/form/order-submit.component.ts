import { Component, computed, inject, input } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { isSale } from '@protocol/codes/orders';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { isOnMargin } from '@app/stores/trading/tickets/submission-kinds';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { OrderHindranceComponent } from '@app/widget-framework/order-tickets/order-hindrance.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/**
 * What an order comes to, and the button that sends it: the last thing in each ticket, and always in view. A ticket may
 * add rows of its own.
 */
@Component({
  selector: 'app-order-submit',
  imports: [DemoMarkComponent, FactComponent, MatButtonModule, OrderHindranceComponent],
  template: `
    @let figures = ticket().figures;
    <fieldset class="ticket__end" [disabled]="isLocked()">
      <dl class="sums">
        <div>
          @if (figures.isOfHeld()) {
            <dt>{{ figures.isHeldShort() ? texts.SOLD_SHORT : texts.QTY_IN_HAND }}</dt>
            <dd class="num">{{ figures.held() }}</dd>
          } @else {
            <dt>{{ figures.ownMoney() ? texts.MRGIN_BUYING_POWER : texts.BUYING_POWER }}</dt>
            <dd class="num">{{ figures.buyingPower() }}</dd>
          }
        </div>
        @if (!figures.isOfHeld() && figures.ownMoney()) {
          <div [appFact]="texts.OWN_MONEY">{{ figures.ownMoney() }}</div>
        }
        @if (!figures.isOfHeld() && figures.isHeldShort()) {
          <div [appFact]="texts.SOLD_SHORT">{{ figures.held() }}</div>
        }
        <ng-content />
        @if (figures.progress(); as progress) {
          <div [appFact]="texts.FILLED_QTY">{{ progress.filled }}</div>
          <div [appFact]="texts.OPEN_QTY">{{ progress.open }}</div>
        }
        @if (figures.lotSize(); as lotSize) {
          <div>
            <dt>{{ texts.LOT_SIZE }}</dt>
            <dd class="num" [id]="'OrderTicketLotSize_' + ticket().uniqueId">{{ lotSize }}</dd>
          </div>
        }
        <div [appFact]="texts.COMMISSION_AND_VAT">{{ figures.charges() }}</div>
        @if (figures.heldBack(); as amount) {
          <div [appFact]="texts.KCC_APPROX_FEE">{{ amount }}</div>
        }
        @if (isOnMargin(ticket().orderEntity)) {
          <div appFact="{{ texts.VALUE }} ({{ figures.currency() }})">{{ figures.value() }}</div>
          <div appFact="{{ texts.INIT_MARG }} ({{ figures.currency() }})">
            {{ figures.write(ticket().orderEntity.initialMargin) }}
          </div>
        } @else {
          <div appFact="{{ texts.TOTAL }} ({{ figures.currency() }})" class="total">{{ figures.total() }}</div>
        }
      </dl>
      @if (figures.shortfall(); as shortfall) {
        <p class="hint hint--error" role="status">{{ shortfall }}</p>
      }
      <app-order-hindrance [order]="ticket().orderEntity" />
      <button
        type="submit"
        class="btn btn--wide"
        [id]="'BtnOrderSubmit_' + ticket().uniqueId"
        [class]="isSelling() ? 'btn-primary-red' : 'btn-primary-green'"
        [disabled]="!!orderSubmissions.lateAmendmentNote(ticket().orderEntity)"
      >
        {{ label() }}<app-demo-mark />
      </button>
    </fieldset>
  `,
  styles: ':host { display: contents; }',
})
export class OrderSubmitComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly orderSubmissions = inject(OrderSubmissions);
  protected readonly texts = injectTexts();
  protected readonly isOnMargin = isOnMargin;
  protected readonly isLocked = computed(
    () => !this.ticket().isSymbolAvailable() || this.ticket().orderEntity.isOrderSubmitted,
  );
  protected readonly isSelling = computed(() => isSale(this.ticket().orderEntity.side));
  protected readonly label = computed(() => {
    const { orderEntity, orderName } = this.ticket();
    return orderEntity.isAmendOrder ? this.texts.AMEND_ORDER : orderName;
  });
}
