import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { SAMPLE_STOCKS, money, signed, tone } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

/** A widget in a slide: it follows the symbol of the page and fills its place. */
@Component({
  selector: 'app-sample-facts',
  imports: [SayPipe, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>
        <span class="widget-title">{{ texts[title] }} · {{ exgStock?.[1] }}</span>
      </widget-header>
      <widget-body>
        <table class="grid">
          @for (stock of stocks; track $index) {
            <tr>
              <td class="sym">{{ stock.symbol }}</td>
              <td>{{ stock.en | say: stock.ar }}</td>
              <td class="n">{{ money(stock.last) }}</td>
              <td class="n" [class]="tone(stock.change)">{{ signed(stock.change) }}</td>
            </tr>
          }
        </table>
      </widget-body>
    </widget-holder>
  `,
})
export class SampleFactsComponent extends BaseWidgetComponent {
  protected readonly money = money;
  protected readonly signed = signed;
  protected readonly tone = tone;
  protected readonly title = String(this.route.snapshot.data['title']);
  protected readonly stocks = Array.from({ length: 8 }, () => SAMPLE_STOCKS).flat();
}
