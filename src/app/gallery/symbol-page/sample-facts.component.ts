/*
 * Shows a table of sample stocks below a header with a title and the current symbol. The title
 * comes from the data of the route and the symbol from the base class. The rows are fixed, so only
 * the header changes with the symbol.
 */
import { Component } from '@angular/core';
import { ConditionalClassesPipe, FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { SAMPLE_STOCKS } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

/** A widget in a slide: it follows the symbol of the page and fills its place. */
@Component({
  selector: 'app-sample-facts',
  imports: [ConditionalClassesPipe, FormatNumberFilterPipe, SayPipe, WIDGET_FRAME],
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
              <td class="n">{{ stock.last | formatNumberFilter: 2 }}</td>
              <td class="n" [class]="stock.change | conditionalClasses: 'green-text' : 'red-text' : 'blue-text'">
                {{ stock.change | formatNumberFilter: 2 : undefined : true }}
              </td>
            </tr>
          }
        </table>
      </widget-body>
    </widget-holder>
  `,
})
export class SampleFactsComponent extends BaseWidgetComponent {
  /**
   * Read once at creation and then used as a key into texts, for example OVERVIEW. The route must
   * supply it: String would turn a missing title into the text undefined.
   */
  protected readonly title = String(this.route.snapshot.data['title']);
  /**
   * Joins eight copies of the list into one to get a long table. The same stock thus occurs eight
   * times, which is why the template tracks rows by index and not by symbol.
   */
  protected readonly stocks = Array.from({ length: 8 }, () => SAMPLE_STOCKS).flat();
}
