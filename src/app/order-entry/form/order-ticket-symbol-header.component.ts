import { Component, computed, inject, input } from '@angular/core';
import { UserState } from '@auth/user-state';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SliderMode } from '@app/constants/controls';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { RangeSliderComponent } from '@app/widget-framework/range-slider/range-slider.component';
import {
  WidgetSymbolDetailsHeaderComponent,
  allButIndices,
} from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/**
 * The symbol of an order. Another one that is found here concerns this ticket alone. The full tickets also tell between
 * which prices it trades today, and may trade.
 */
@Component({
  selector: 'app-order-ticket-symbol-header',
  imports: [RangeSliderComponent, WidgetSymbolDetailsHeaderComponent, WidgetSymbolSearchComponent],
  template: `
    @let order = ticket().orderEntity;
    @if (ticket().stockObj(); as stock) {
      <app-widget-symbol-details-header
        class="has-whole-name"
        [stockObj]="stock"
        [widgetId]="ticket().widgetId"
        [outletId]="ticket().outletId"
        [uniqueId]="ticket().uniqueId"
        [invokeFromPortfolio]="order.isAmendOrder || order.isAdvancedOrderMode"
        [exchangeList]="tradeHelperService.getTradeEnabledExchangeList()"
      />
      @if (isFull()) {
        @let quote = stock.live();
        <app-range-slider
          showNewRangeSlider
          [title]="texts.DAY_RANGE"
          [mode]="rangeMode"
          [lowVal]="quote.lowPrice"
          [highVal]="quote.highPrice"
          [openVal]="quote.openPrice"
          [closeVal]="quote.previousClosePrice"
          [refVal]="quote.lastTradePrice"
          [decimalPlaces]="quote.decimalPlaces"
        />
        @if (limits().length) {
          <dl>
            @for (limit of limits(); track limit.name) {
              <div>
                <dt>{{ limit.name }}</dt>
                <dd class="num">{{ limit.value }}</dd>
              </div>
            }
          </dl>
        }
      }
    } @else {
      <app-widget-symbol-search
        cdkFocusInitial
        [exchangeList]="tradeHelperService.getTradeEnabledExchangeList()"
        [allowedTclTypesList]="allButIndices"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--sp-2) var(--sp-3) 0;
    }

    app-range-slider {
      display: block;
      margin-top: var(--sp-2);
    }

    dl {
      display: flex;
      justify-content: space-between;
      margin: var(--sp-1) 0 0;
      font-size: var(--fs-small);
    }

    dl > div {
      display: flex;
      gap: var(--sp-1);
    }

    dt {
      color: var(--text-3);
    }

    dd {
      margin: 0;
    }

    /* In a low area the range of the day gives way to the form. */
    @container area (max-height: 345px) {
      app-range-slider,
      dl {
        display: none;
      }
    }
  `,
})
export class OrderTicketSymbolHeaderComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();
  protected readonly allButIndices = allButIndices;
  /** Both write the ends of the range beside its bar: the limits that stand below it are others. */
  protected readonly rangeMode = UserState.getInstance().enableFaceLift
    ? SliderMode.RangeSliderMode
    : SliderMode.DefaultMode;
  protected readonly texts = injectTexts();
  protected readonly tradeHelperService = inject(TradeHelperService);

  protected readonly isFull = computed(() => this.ticket().widgetId !== WidgetTypes.LiteOrderTicket);
  /** Most exchanges set them anew each day, some never. */
  protected readonly limits = computed(() => {
    const { min = 0, max = 0, decimalPlaces } = this.ticket().stockObj()?.live() ?? {};
    return [
      { name: this.texts.MIN, price: min },
      { name: this.texts.MAX, price: max },
    ]
      .filter(({ price }) => price > 0)
      .map(({ name, price }) => ({ name, value: formatPriceValue(price, decimalPlaces) }));
  });
}
