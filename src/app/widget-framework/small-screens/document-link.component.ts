import { Component, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '../icon/icon.component';

/** Stands in the place of a document that only a tab of its own can show. */
@Component({
  selector: 'app-document-link',
  imports: [IconComponent],
  template: `
    <div class="state">
      <app-icon name="file-text" />
      <a class="btn" target="_blank" rel="noopener" [href]="address()">{{ texts.OPEN_DOCUMENT_IN_TAB }}</a>
    </div>
  `,
})
export class DocumentLinkComponent {
  /** One of our back ends has supplied it. */
  readonly address = input.required<string>();

  protected readonly texts = injectTexts();
}
