/*
 * Supplies a template for text and colours with five named surfaces, on a grid whose columns share
 * the width 5 to 4 to 3.
 */
import { Component } from '@angular/core';
import { SayPipe } from '../say.pipe';

/**
 * The swatches need the hidden overflow, since their square corners would otherwise stick out of
 * the rounded frame.
 */
@Component({
  selector: 'app-text-section',
  imports: [SayPipe],
  templateUrl: './text-section.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: 5fr 4fr 3fr;
      gap: var(--sp-6);
    }
    .swatches {
      display: flex;
      border-radius: var(--r-2);
      overflow: hidden;
      box-shadow: inset 0 0 0 1px var(--line-2);
    }
    .swatches > * {
      flex: 1;
      height: 44px;
      padding: 6px var(--sp-2);
      font-size: var(--fs-small);
      line-height: 15px;
    }
    .sizes {
      align-items: baseline;
      gap: 14px;
    }
  `,
})
export class TextSectionComponent {
  /**
   * The tokens are style variable names without the leading dashes: surface-0 is the one other
   * sections use as var(--surface-0).
   */
  protected readonly surfaces = [
    { token: 'surface-0', en: 'Ground', ar: 'الأرضية' },
    { token: 'surface-1', en: 'Area', ar: 'المنطقة' },
    { token: 'surface-2', en: 'On an area', ar: 'فوق المنطقة' },
    { token: 'surface-3', en: 'Floating', ar: 'عائم' },
    { token: 'selected', en: 'Selected', ar: 'مختار' },
  ];
}
