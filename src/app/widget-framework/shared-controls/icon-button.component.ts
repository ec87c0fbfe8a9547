import { Component, ElementRef, computed, inject, input } from '@angular/core';
import { IconComponent } from '../icon/icon.component';

/**
 * A button that is an icon: `<button appIconButton="uni-close" [aria-label]="texts.CLOSE" (click)="close()"></button>`.
 * Its name is also its tooltip. `icon-btn--large` makes it as high as a header.
 */
@Component({
  selector: 'button[appIconButton], a[appIconButton]',
  imports: [IconComponent],
  template: `<app-icon [name]="appIconButton()" />`,
  host: {
    class: 'icon-btn',
    '[attr.type]': 'type',
    '[attr.aria-label]': 'label()',
    '[attr.aria-keyshortcuts]': 'shortcut()',
    '[attr.title]': 'tooltip()',
  },
})
export class IconButtonComponent {
  /** The icon's name, with its further classes: `uni-close icon--small`. */
  readonly appIconButton = input.required<string>();
  readonly label = input.required<string | undefined>({ alias: 'aria-label' });
  /** The key that does the same; the tooltip tells it. */
  readonly shortcut = input<string>();

  protected readonly tooltip = computed(() => {
    const key = this.shortcut();
    return key ? `${this.label() ?? ''} (${key})` : this.label();
  });
  protected readonly type =
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.localName === 'a' ? null : 'button';
}
