import { Location } from '@angular/common';
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { textOf } from '@protocol/json';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { injectTexts } from '@app/core/localization/inject-texts';

/** Shows a page of somebody else inside the application. The caller names it in the state of the navigation. */
@Component({
  selector: 'app-inline-frame-page',
  imports: [IconButtonComponent, NoDataAvailableComponent, SafePipe],
  templateUrl: './inline-frame-page.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-rows: auto 1fr;
      height: 100%;
    }
    header {
      display: flex;
      align-items: center;
      gap: var(--sp-2);
      padding: var(--sp-2);
    }
    iframe {
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
})
export class InlineFramePageComponent {
  protected readonly location = inject(Location);
  protected readonly texts = injectTexts();
  private readonly state = inject(Router).currentNavigation()?.extras.state;

  protected readonly url = textOf(this.state?.['url']);

  protected get title(): string {
    return this.texts[textOf(this.state?.['headerLangTag'])] ?? '';
  }
}
