import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { LocalizationService } from '@app/core/localization/localization.service';

/** Shows a page of somebody else inside the application. The caller names it in the state of the navigation. */
@Component({
  selector: 'app-inline-frame-page',
  imports: [SafePipe],
  templateUrl: './inline-frame-page.component.html',
  styles:
    ':host { display: grid; grid-template-rows: auto 1fr; height: 100%; } iframe { width: 100%; height: 100%; border: 0; }',
})
export class InlineFramePageComponent {
  private readonly localizationService = inject(LocalizationService);
  private readonly state = inject(Router).currentNavigation()?.extras.state;

  protected readonly url = textOf(this.state?.['url']);

  protected get title(): string {
    return this.localizationService.language[textOf(this.state?.['headerLangTag'])] ?? '';
  }
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : '';
}
