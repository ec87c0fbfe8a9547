import { Component } from '@angular/core';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** A text of a back end, which writes "null" where it has none. */
@Component({ selector: 'app-string-format-cell-renderer', template: `{{ value === 'null' ? noText : value }}` })
export class StringFormatCellRendererComponent extends BaseCellRendererComponent<unknown, string> {
  protected readonly noText = NO_NUMBER;
}
