import { Component, ElementRef, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';

/** The area of the settings: their list, or one of their pages. */
@Component({
  selector: 'app-preferences',
  imports: [RouterOutlet],
  template: `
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
  `,
})
export class PreferencesComponent extends LayoutBaseComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly pageCount = signal(0);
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
