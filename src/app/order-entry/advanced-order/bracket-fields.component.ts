import { Component, computed, inject, input, signal } from '@angular/core';
import { MatCheckbox, MatCheckboxChange } from '@angular/material/checkbox';
import { OrderSides } from '@protocol/codes/orders';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TimeIntervals } from '@app/config/time-intervals';
import { hasCondition, tradesWithoutStop } from '@app/stores/trading/tickets/order-terms';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { BracketOrderPreferenceComponent } from '@app/widget-framework/order-tickets/bracket-order-preference.component';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { stopLossNote } from '../steps/stop-loss-note';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** Take profit and stop loss of a purchase. Who has not agreed to them, or has no limits yet, does so first. */
@Component({
  selector: 'app-bracket-fields',
  imports: [BracketOrderPreferenceComponent, FIELD, IconButtonComponent, MatCheckbox, TypedNumberDirective],
  template: `
    @let entry = ticket().entry;
    @let order = ticket().draft.order;
    @let decimals = ticket().stockObj()?.live()?.decimalPlaces ?? 2;
    @if (isConfiguring() && isPossible()) {
      <!-- Its form stands inside that of the ticket, which must not hear it. -->
      <app-preferences-bracket-order
        [isOrderTiketMode]="true"
        (submit)="$event.stopPropagation()"
        (eventEmitter)="onBracketConfigChange($event)"
      />
    } @else {
      <div class="choice">
        <mat-checkbox
          [checked]="isPossible() && order.isBracketOrderSelected"
          [disabled]="!isPossible()"
          (change)="onPlaceBracketOdrCkecked($event)"
        >
          {{ texts.BRACKET_ORD }}
        </mat-checkbox>
        <button
          type="button"
          appIconButton="uni-info icon--small"
          [aria-label]="texts.BRACKET_EXPLAINED"
          [attr.aria-expanded]="enableBracketOrderTooltips()"
          (click)="enableBracketOrderTooltips.set(!enableBracketOrderTooltips())"
        ></button>
      </div>
      @if (!isPossible()) {
        <p class="hint">{{ excludesCondition() ? texts.CONDITION_OR_BRACKET : texts.BRACKET_ONLY_FOR }}</p>
      }
      <div class="ticket__row">
        @for (price of prices; track price.name) {
          <app-field
            class="field--num"
            [label]="texts[price.label]"
            [hint]="hintOf(price)"
            [error]="entry.wrongFields().get(price.field)"
          >
            <input
              appInput
              [id]="price.name + '_' + ticket().uniqueId"
              [disabled]="!isPossible() || !order.isBracketOrderSelected"
              [appTypedNumber]="order[price.name]"
              [decimals]="decimals"
              (focus)="entry.isPriceHeld.set(true)"
              (blur)="entry.isPriceHeld.set(false)"
              (typed)="entry.change(() => entry.conditions.onBracketPriceChange(price.name, $event))"
            />
          </app-field>
        }
      </div>
    }
  `,
  styleUrl: './advanced-order.component.scss',
})
export class BracketFieldsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  private readonly notificationService = inject(NotificationService);
  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly texts = injectTexts();

  protected readonly prices = [
    { name: 'takeProfitVal', field: 'takeProfit', label: 'TAKE_PROFIT', tooltip: 'TAKE_PROFIT_TOOLTIP' },
    { name: 'stopLossVal', field: 'stopLoss', label: 'STOP_LOSS', tooltip: 'STOP_LOSS_TOOLTIP' },
  ] as const;
  protected readonly enableBracketOrderTooltips = signal(false);
  readonly isConfiguring = signal(false);
  protected readonly isPossible = computed(() => this.ticket().draft.terms().bracket);
  /** Nothing else is in its way. */
  protected readonly excludesCondition = computed(() => {
    const { order } = this.ticket().draft;
    return hasCondition(order) && order.side === OrderSides.Buy && tradesWithoutStop(order);
  });

  constructor() {
    keepFocus(this.isConfiguring, 'input');
  }

  /** What the market says of a price comes before what it is. */
  protected hintOf({ name, tooltip }: (typeof this.prices)[number]): string | undefined {
    const { draft, figures, stockObj } = this.ticket();
    const note = name === 'stopLossVal' ? stopLossNote(draft.order, stockObj()?.live(), this.texts) : undefined;
    const explanation = this.enableBracketOrderTooltips() ? this.texts[tooltip] : undefined;
    return [note, figures.stepHint(draft.order[name]), explanation].find(Boolean);
  }

  /** The box follows the order, which stays without a bracket until everything is there. */
  protected onPlaceBracketOdrCkecked({ checked, source }: MatCheckboxChange): void {
    const { conditions } = this.ticket().entry;
    if (checked && conditions.bracketNeed) {
      source.checked = false;
      this.isConfiguring.set(true);
    } else this.place(checked);
  }

  protected onBracketConfigChange(isSaved: boolean): void {
    const limits = [this.tradeHelperService.getTakeProfitLImit(), this.tradeHelperService.getStopLossLImit()];
    if (isSaved && !limits.every(Boolean)) {
      const message = {
        data: this.texts.AMOUNT_EMPTY,
        panelClass: 'snack-fail',
        interval: TimeIntervals.TenSeconds,
      } as const;
      this.notificationService.notify(NotificationTypes.SnackBar, message);
      return;
    }
    this.isConfiguring.set(false);
    this.place(isSaved);
  }

  private place(isOn: boolean): void {
    const { entry } = this.ticket();
    entry.change(() => {
      entry.conditions.setBracket(isOn);
    });
  }
}
