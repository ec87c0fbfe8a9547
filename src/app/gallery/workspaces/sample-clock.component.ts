/*
 * Shows the time of day and renews it each second, from the moment the base class reports the
 * widget as shown.
 */
import { Component, signal } from '@angular/core';
import { interval } from 'rxjs';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';

/**
 * One formatter serves all ticks. The fixed locale gives 24-hour times such as 14:05:09 in either
 * language.
 */
const time = new Intl.DateTimeFormat('en-GB', { timeStyle: 'medium' });

/** Runs only while it is shown. */
@Component({
  selector: 'app-sample-clock',
  imports: [WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        <div class="state">
          <span class="state__title num">{{ now() }}</span>
        </div>
      </widget-body>
    </widget-holder>
  `,
})
export class SampleClockComponent extends BaseWidgetComponent {
  /**
   * Filled at once, because the first tick comes a full second after the start.
   */
  protected readonly now = signal(time.format());

  protected override onViewAppear(): void {
    const ticks = interval(1000).subscribe(() => {
      this.now.set(time.format());
    });
    // Hands the timer to the base class to end; otherwise each new appearance would add another
    // one.
    this.untilHidden(ticks);
  }
}
