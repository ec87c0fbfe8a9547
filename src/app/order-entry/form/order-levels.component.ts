import { Component, computed, input } from '@angular/core';
import { TrailType } from '@protocol/codes/order-conditions';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { KeptConditionComponent } from '../advanced-order/kept-condition.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** What an order waits for by its type, and until when: stop price, distance from the market, last day. */
@Component({
  selector: 'app-order-levels',
  imports: [DateFieldComponent, FIELD, KeptConditionComponent, SelectFieldComponent, TypedNumberDirective],
  template: `
    @let ticket = this.ticket();
    @let order = ticket.orderEntity;
    @let terms = ticket.draft.terms();
    @let entry = ticket.entry;
    @let wrong = entry.wrongFields();
    <app-kept-condition [order]="order" />
    @if (hasBracket()) {
      <div class="ticket__row">
        @for (level of levels; track level.name) {
          <app-field
            class="field--num"
            [label]="texts[level.label]"
            [hint]="ticket.figures.stepHint(order[level.name])"
            [error]="wrong.get(level.field)"
          >
            <input
              appInput
              [id]="level.name + '_' + ticket.uniqueId"
              [disabled]="ticket.draft.isFixed('stopPrice')"
              [appTypedNumber]="order[level.name]"
              [decimals]="decimals()"
              (typed)="entry.change(() => entry.conditions.onBracketPriceChange(level.name, $event))"
            />
          </app-field>
        }
      </div>
    }
    @if (terms.stopPrice || terms.trail || terms.expiryDate) {
      <div class="ticket__row">
        @if (terms.stopPrice) {
          <app-field
            class="field--num"
            [label]="texts.STOP_PRICE"
            [hint]="ticket.figures.stepHint(order.stopPrice)"
            [error]="wrong.get('stopPrice')"
          >
            <input
              appInput
              [id]="'OrderStopPrice_' + ticket.uniqueId"
              [disabled]="ticket.draft.isFixed('stopPrice')"
              [appTypedNumber]="order.stopPrice"
              [decimals]="decimals()"
              (typed)="entry.change(() => entry.conditions.onStopPriceChange($event))"
            />
          </app-field>
        }
        @if (terms.trail) {
          <app-field class="field--num" [label]="texts.TRAILING_BY" [error]="wrong.get('trail')">
            <input
              appInput
              [id]="'OrderTrailValue_' + ticket.uniqueId"
              [disabled]="ticket.draft.isFixed('trailValue')"
              [appTypedNumber]="order.trailValue"
              (typed)="entry.change(() => entry.conditions.onTrailValueChange($event))"
            />
          </app-field>
          <app-select-field
            [label]="texts.TRAIL_IN"
            [options]="trailTypes()"
            [value]="order.trailType"
            [disabled]="ticket.isLocked() || ticket.draft.isFixed('trailValue')"
            (valueChange)="entry.change(() => entry.conditions.onTrailTypeChange($event))"
          />
        }
        @if (terms.expiryDate) {
          @defer (on immediate) {
            <app-date-field
              [label]="texts.EXPIRE_TIME"
              [error]="wrong.get('expiryDate')"
              [min]="ticket.offer.minGoodTillDate"
              [max]="ticket.offer.maxGoodTillDate"
              [value]="order.goodTillDateExpDate"
              [disabled]="!!order.isAmendOrder && !!order.isInternalhandledGtcGtd"
              (valueChange)="entry.onGoodTillDateChange($event)"
            />
          }
        }
      </div>
    }
  `,
  styles: ':host { display: contents; }',
})
export class OrderLevelsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly texts = injectTexts();
  protected readonly levels = [
    { name: 'takeProfitVal', field: 'takeProfit', label: 'TAKE_PROFIT' },
    { name: 'stopLossVal', field: 'stopLoss', label: 'STOP_LOSS' },
  ] as const;
  /** Of an order that is amended; a new one gets its bracket elsewhere. */
  protected readonly hasBracket = computed(() => {
    const { isAmendOrder, isBracketOrderSelected } = this.ticket().orderEntity;
    return isAmendOrder && isBracketOrderSelected;
  });
  protected readonly decimals = computed(() => Math.max(this.ticket().stockObj()?.live().decimalPlaces ?? 2, 0));
  protected readonly trailTypes = computed(() => [
    { value: TrailType.ByCurrency, viewValue: this.texts.TRAIL_BY_AMOUNT },
    { value: TrailType.ByPercent, viewValue: this.texts.TRAIL_BY_PERCENT },
  ]);
}
