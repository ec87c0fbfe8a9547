/*
 * Shows eight price levels on both sides of 42.35, calculated in the template from the level
 * number alone. Only the symbol in the header comes from the base class.
 */
import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { money, whole } from '../sample-stocks';

/**
 * Each number is a multiplier: level 1 gives 1,370 at 42.30 against 1,180 at 42.40, level 8 gives
 * 10,960 at 41.95 against 9,440 at 42.75.
 */
const LEVELS = [1, 2, 3, 4, 5, 6, 7, 8];

/** An order book that stands still. */
@Component({
  selector: 'app-sample-depth',
  imports: [WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header
        ><span class="strong sym">{{ exgStock?.[1] }}</span></widget-header
      >
      <widget-body>
        <table class="grid">
          @for (level of levels; track level) {
            <tr>
              <td class="n">{{ whole(level * 1370) }}</td>
              <td class="n strong green-text">{{ money(42.35 - level * 0.05) }}</td>
              <td class="n strong red-text">{{ money(42.35 + level * 0.05) }}</td>
              <td class="n">{{ whole(level * 1180) }}</td>
            </tr>
          }
        </table>
      </widget-body>
    </widget-holder>
  `,
})
export class SampleDepthComponent extends BaseWidgetComponent {
  protected readonly levels = LEVELS;
  /**
   * A template sees only members of its class, so the imported function needs a field.
   */
  protected readonly money = money;
  protected readonly whole = whole;
}
