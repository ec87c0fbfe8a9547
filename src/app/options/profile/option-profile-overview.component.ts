/*
 * Shows the price ranges of a contract for the day and for its lifetime as sliders, and a trade
 * button where the host asks for one. The contract comes from `followSymbol`, and the ranges, the
 * button and the ticket depend on it. While there is no contract the heading stays and the sliders
 * are left out.
 */
import { Component, Input, computed, inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { SliderMode } from '@app/constants/controls';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { RangeSliderComponent } from '@app/widget-framework/range-slider/range-slider.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';

/** Between which prices a contract was traded today, and since there is one. */
@Component({
  selector: 'app-option-profile-overview',
  imports: [RangeSliderComponent],
  template: `
    <header>
      <h3 class="strong grow">{{ texts.OVERVIEW }}</h3>
      @if (isOneStopTrade && canTrade()) {
        <button type="button" class="btn btn--primary" [disabled]="!stock()" (click)="trade()">
          {{ texts.TRADE }}
        </button>
      }
    </header>
    @if (stock()?.live(); as quote) {
      @for (range of ranges(); track range.title) {
        <app-range-slider
          [showNewRangeSlider]="enableFaceLift"
          [title]="range.title"
          [mode]="enableFaceLift ? sliderMode.RangeSliderMode : sliderMode.DefaultMode"
          [lowVal]="range.low"
          [highVal]="range.high"
          [openVal]="quote.openPrice"
          [closeVal]="quote.previousClosePrice"
          [refVal]="quote.lastTradePrice"
          [decimalPlaces]="quote.decimalPlaces"
        />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-3);
      padding: var(--sp-2) var(--sp-3);
    }
    header {
      display: flex;
      align-items: center;
    }
  `,
})
export class OptionProfileOverviewComponent extends BaseWidgetComponent {
  /** In an area of a workspace nothing else leads to the ticket. */
  @Input() isOneStopTrade = false;

  private readonly orderTickets = inject(OrderTickets);
  protected readonly stock = followSymbol();
  /**
   * A template sees only the members of its class, so the enum needs a field to be used there.
   */
  protected readonly sliderMode = SliderMode;
  /**
   * False until the contract is known, so the button appears only when there is something that a
   * ticket takes.
   */
  protected readonly canTrade = computed(() => {
    const stock = this.stock()?.live();
    return !!stock && this.orderTickets.takesOption(stock);
  });
  protected readonly ranges = computed(() => {
    // Spreading `undefined` gives an empty object. Without a contract all four prices are
    // therefore `undefined`, and nothing throws.
    const { highPrice, lifeTimeHigh, lifeTimeLow, lowPrice } = { ...this.stock()?.live() };
    // The template tracks the ranges by title, so the titles have to differ. New prices then reach
    // the existing sliders instead of replacing them.
    return [
      { title: this.texts.DAY_RANGE, low: lowPrice, high: highPrice },
      { title: this.texts.LIFETIME_RANGE, low: lifeTimeLow, high: lifeTimeHigh },
    ];
  });

  /**
   * Opens the ticket on the buying side; without a contract it does nothing.
   */
  protected trade(): void {
    const stock = this.stock();
    if (stock) void this.orderTickets.openOptionTicket(stock, { orderSide: OrderSides.Buy });
  }
}
