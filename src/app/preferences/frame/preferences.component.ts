import { Component, ElementRef, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { viewList } from '@app/config/views/view-list';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';

/** The area of the settings: their list, or one of their pages. */
@Component({
  selector: 'app-preferences',
  imports: [RouterOutlet],
  template: `
    @if (!hasHeader) {
      <div class="page-title" aria-hidden="true">{{ texts[title] }}</div>
    }
    <router-outlet
      (activate)="onActivate($event)"
      (deactivate)="onDeactivate()"
      (attach)="onAttach($event)"
      (detach)="onDetach($event)"
    />
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap-card);
      overflow: auto;
    }
    .page-title {
      margin: calc(-1 * var(--gap-card)) calc(-1 * var(--gap-card)) var(--gap-card);
      padding-inline: var(--gap-card);
      background: var(--surface-1);
    }
  `,
})
export class PreferencesComponent extends LayoutBaseComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly pageCount = signal(0);
  /** The workstation has none, and no tab that is open: there nobody but a screen reader would say which page this is. */
  protected readonly hasHeader = !!inject(ShownPage, { optional: true });
  protected readonly title = viewList.preferences.tooltip;
  /** The way back leads to its entry in the list. */
  readonly openedPage = signal('');

  constructor() {
    super();
    // The first page comes with the area; on a phone a field with the focus would bring up the keyboard.
    keepFocus(
      () => (this.isMobileDevice ? 1 : Math.max(this.pageCount(), 1)),
      ['.last-opened', 'button, input, [role=combobox]'],
    );
  }

  override onActivate(component: object): void {
    super.onActivate(component);
    this.element.scrollTop = 0; // else a page would begin as far down as the list that led to it
    this.pageCount.update(count => count + 1);
  }
}
