import { Component, computed, input } from '@angular/core';
import { parseIcon } from './icon-name';

/**
 * An icon in the colour of its text: `<app-icon name="uni-chart" />`. It is decoration beside a text or inside a
 * named button; an icon that stands alone says by `label` what it means.
 */
@Component({
  selector: 'app-icon',
  template: `<svg viewBox="0 0 24 24" aria-hidden="true" focusable="false"><path [attr.d]="icon().path" /></svg>`,
  host: {
    '[class]': '"icon " + icon().classes',
    '[attr.role]': 'label() ? "img" : null',
    '[attr.title]': 'label() || null',
    '[attr.aria-hidden]': 'label() ? null : true',
  },
})
export class IconComponent {
  /** The icon's name; further words, as in `uni-wifi green-text`, stay classes. */
  readonly name = input.required<string | undefined>();
  /** Accessible name and tooltip, in the user's language. */
  readonly label = input<string>();

  protected readonly icon = computed(() => parseIcon(this.name()));
}
