/*
 * Supplies a template for tabs with four page names in two languages, and with styles for a row of
 * levels and a bar of workspace tabs.
 */
import { Component } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-tabs-section',
  imports: [IconButtonComponent, IconComponent, MatTabsModule, SayPipe],
  templateUrl: './tabs-section.component.html',
  styles: `
    .levels {
      display: flex;
      gap: var(--sp-3);
      margin-top: 10px;
    }
    .levels > * {
      flex: 1;
    }
    .workspace-tabs {
      border-radius: var(--r-2);
      background: var(--surface-0);
    }
  `,
})
export class TabsSectionComponent {
  /**
   * Each entry carries both languages because the say pipe takes the English text as its value and
   * the Arabic one as its argument.
   */
  protected readonly pages = [
    { en: 'Summary', ar: 'الملخص' },
    { en: 'Performance', ar: 'الأداء' },
    { en: 'Transactions', ar: 'الحركات' },
    { en: 'Reports', ar: 'التقارير' },
  ];
}
