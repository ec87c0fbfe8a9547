/*
 * Gives a table template the first three sample stocks and picks an arrow icon for a change in
 * price.
 */
import { Component } from '@angular/core';
import { ConditionalClassesPipe, FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SAMPLE_STOCKS } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-table-section',
  imports: [ConditionalClassesPipe, FormatNumberFilterPipe, IconComponent, SayPipe],
  templateUrl: './table-section.component.html',
})
export class TableSectionComponent {
  protected readonly stocks = SAMPLE_STOCKS.slice(0, 3);

  /**
   * Zero is taken out first, as it would otherwise get the down arrow: 0.05 gives the up arrow,
   * -0.05 the down arrow and 0 the equal sign.
   */
  protected tick(change: number): string {
    if (change === 0) return 'uni-equal';
    return change > 0 ? 'uni-arrow-up-b' : 'uni-arrow-down-b';
  }
}
