import { Component } from '@angular/core';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SAMPLE_STOCKS, money, signed, tone } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-table-section',
  imports: [IconComponent, SayPipe],
  templateUrl: './table-section.component.html',
})
export class TableSectionComponent {
  protected readonly stocks = SAMPLE_STOCKS.slice(0, 3);
  protected readonly money = money;
  protected readonly signed = signed;
  protected readonly tone = tone;

  protected tick(change: number): string {
    if (change === 0) return 'uni-equal';
    return change > 0 ? 'uni-arrow-up-b' : 'uni-arrow-down-b';
  }
}
