import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DataStateComponent } from '../data-state/data-state.component';
import { WorkspaceOutlets } from './workspace-outlets.service';

/** Stands in the area of a widget that broke, so that the others go on. */
@Component({
  selector: 'app-failed-widget',
  imports: [DataStateComponent],
  template: `<app-data-state [state]="{ kind: 'refused', reason: texts.WIDGET_NOT_LOADED }" (retry)="tryAgain()" />`,
})
export class FailedWidgetComponent {
  private readonly outlets = inject(WorkspaceOutlets);
  private readonly route = inject(ActivatedRoute);
  protected readonly texts = injectTexts();

  protected tryAgain(): void {
    this.outlets.showAgain([this.route.outlet]);
  }
}
