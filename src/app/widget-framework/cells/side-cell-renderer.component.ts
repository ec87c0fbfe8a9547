/*
 * Shows the side of a row as a translated text, in a span whose class comes from the row itself.
 */
import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

interface SideRow {
  readonly typeString?: string;
  readonly typeClass?: string;
}

@Component({ selector: 'app-side-cell-renderer', template: `<span [class]="row?.typeClass">{{ text }}</span>` })
export class SideCellRendererComponent extends BaseCellRendererComponent<SideRow> {
  protected readonly texts = injectTexts();

  protected get text(): string {
    // `typeString` is the key of the text; a key without a translation leaves the cell empty.
    return this.texts[this.row?.typeString ?? ''] ?? '';
  }
}
