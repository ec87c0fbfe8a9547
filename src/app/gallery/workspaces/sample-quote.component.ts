/*
 * Shows the last price, change and volume of the sample stock that matches the widget's symbol.
 * The stock is computed from the pair in the base class, and imported helpers prepare its numbers
 * for display. Header and body are drawn only when a stock is found, so an unknown symbol leaves
 * an empty frame.
 */
import { Component, computed } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { SAMPLE_STOCKS, money, signed, tone, whole } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

/** Follows the symbol of its colour. */
@Component({
  selector: 'app-sample-quote',
  imports: [SayPipe, WIDGET_FRAME],
  template: `
    <widget-holder>
      @if (stock(); as quote) {
        <widget-header>
          <span class="strong sym">{{ quote.symbol }}</span>
          <span class="muted cut">{{ quote.en | say: quote.ar }}</span>
        </widget-header>
        <widget-body>
          <dl class="facts" style="padding: 0 var(--sp-2)">
            <div>
              <dt>{{ texts.LAST }}</dt>
              <dd class="num">{{ money(quote.last) }}</dd>
            </div>
            <div>
              <dt>{{ texts.CHANGE }}</dt>
              <dd class="num" [class]="tone(quote.change)">{{ signed(quote.change) }}</dd>
            </div>
            <div>
              <dt>{{ texts.VOLUME }}</dt>
              <dd class="num">{{ whole(quote.volume) }}</dd>
            </div>
          </dl>
        </widget-body>
      }
    </widget-holder>
  `,
})
export class SampleQuoteComponent extends BaseWidgetComponent {
  /**
   * Only the symbol code is compared, so KAD with AVRB and GLF with AVRB find the same record.
   */
  protected readonly stock = computed(() => SAMPLE_STOCKS.find(({ symbol }) => symbol === this.exgStock?.[1]));
  /**
   * This and the next three fields pass imported functions on to the template, which can call only
   * members of the class.
   */
  protected readonly money = money;
  protected readonly signed = signed;
  protected readonly tone = tone;
  protected readonly whole = whole;
}
