import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  afterRenderEffect,
  computed,
  inject,
  input,
  output,
  reflectComponentType,
  resource,
  untracked,
  viewChild,
} from '@angular/core';
import { ViewId } from '@app/config/views/view-list';
import { ViewPart } from '@app/config/views/view-parts';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';

/** A view of another area within a screen: `<app-view-slot view="marketDepth" [inputs]="{ exgStock }" />`. */
@Component({
  selector: 'app-view-slot',
  imports: [NgComponentOutlet, NoDataAvailableComponent],
  template: `
    @if (component.value(); as type) {
      <ng-container *ngComponentOutlet="type; inputs: accepted()" />
    } @else if (!component.isLoading()) {
      <app-no-data-available [message]="texts.NOT_AVAILABLE_YET" />
    }
  `,
  styles: ':host { display: flex; flex-direction: column; min-width: 0; min-height: 0; }',
})
export class ViewSlotComponent {
  readonly view = input.required<ViewId | ViewPart>();
  /** Those that the view doesn't know are left out. */
  readonly inputs = input<Readonly<Record<string, unknown>>>({});
  /** The view has been built. */
  readonly activated = output<object>();

  protected readonly texts = injectTexts();
  private readonly viewComponents = inject(ViewComponents);
  private readonly viewLoaders = inject(VIEW_LOADERS);
  private readonly outlet = viewChild<NgComponentOutlet<object>>(NgComponentOutlet);

  protected readonly component = resource({
    params: () => this.view(),
    loader: async ({ params }) => (params in this.viewLoaders ? this.viewComponents.load(params) : undefined),
  });
  protected readonly accepted = computed(() => {
    const type = this.component.value();
    const known = new Set((type && reflectComponentType(type)?.inputs)?.map(({ templateName }) => templateName));
    return Object.fromEntries(Object.entries(this.inputs()).filter(([name]) => known.has(name)));
  });

  constructor() {
    afterRenderEffect(() => {
      const instance = this.component.value() && this.outlet()?.componentInstance;
      untracked(() => {
        if (instance) this.activated.emit(instance);
      });
    });
  }
}
