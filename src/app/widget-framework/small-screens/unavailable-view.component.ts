import { Component, computed, input } from '@angular/core';
import { ViewId, viewList } from '@app/config/views/view-list';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '../icon/icon.component';

/** Stands in place of a screen that this version doesn't have yet. */
@Component({
  selector: 'app-unavailable-view',
  imports: [IconComponent],
  template: `
    <div class="state" role="status">
      <app-icon [name]="view().icon" />
      <strong class="state__title">{{ name() }}</strong>
      <p class="state__text">{{ texts.NOT_AVAILABLE_YET }}</p>
    </div>
  `,
  styles: ':host { display: block; flex: 1; }',
})
export class UnavailableViewComponent {
  /** From the data of the route. */
  readonly widgetId = input.required<ViewId>();

  protected readonly texts = injectTexts();

  protected readonly view = computed(() => viewList[this.widgetId()]);
  protected readonly name = computed(() => this.texts[this.view().tooltip]);
}
