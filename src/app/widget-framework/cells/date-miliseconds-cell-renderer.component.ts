/*
 * Adds the column's offset to the cell's milliseconds and formats the sum. While the column lacks
 * a format or an offset, the last text stays instead of giving way to a blank.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** A moment in milliseconds, moved to the column's time zone. */
@Component({ selector: 'app-date-miliseconds-cell-renderer', template: `<span class="num">{{ text() }}</span>` })
export class DateMilisecondsCellRendererComponent extends BaseCellRendererComponent<unknown, number> {
  private readonly dateTexts = inject(DateTexts);

  protected readonly text = linkedSignal<string | undefined, string>({
    source: () => {
      const { dateFormat, timeZoneOffset } = this.params;
      // Compared with undefined because an offset of 0 is a valid one.
      if (!dateFormat || timeZoneOffset === undefined) return undefined;
      return this.dateTexts.convertMillisecondsToDate((this.value ?? NaN) + timeZoneOffset, dateFormat);
    },
    // Undefined from the source means "keep what was shown"; before the first text there is
    // nothing to keep.
    computation: (text, previous) => text ?? previous?.value ?? '',
  });
}
