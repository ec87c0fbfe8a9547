/*
 * Supplies a template with four kinds of holdings, each with its value and share as finished text.
 */
import { Component } from '@angular/core';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-steps-section',
  imports: [IconComponent, SayPipe],
  templateUrl: './steps-section.component.html',
  styles: `
    .steps {
      margin: var(--sp-6) 0 0;
      padding: 0;
    }
  `,
})
export class StepsSectionComponent {
  /**
   * The shares are typed in, not calculated, so they must change with the values: the four add up
   * to 1,284,930.60, of which 668,163.90 is 52%.
   */
  protected readonly shares = [
    { en: 'Equities', ar: 'الأسهم', value: '668,163.90', share: '52%' },
    { en: 'Funds', ar: 'الصناديق', value: '269,835.40', share: '21%' },
    { en: 'Sukuk', ar: 'الصكوك', value: '218,438.20', share: '17%' },
    { en: 'Cash', ar: 'النقد', value: '128,493.10', share: '10%' },
  ];
}
