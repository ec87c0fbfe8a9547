/*
 * Paints a text on a ground that tells side and session: the strength picks a class, the host
 * binding sets it, and the styles mix the colour at 40% for the last session and 16% for the one
 * before.
 */
import { Component, computed, input } from '@angular/core';
import { SignalStrength } from './signal-strength';

/**
 * These names must match the `:host(...)` selectors below, or the cell stays without colour.
 */
const backgrounds: Readonly<Record<number, string>> = {
  [SignalStrength.BullishD1]: 'dark_green',
  [SignalStrength.BullishD2]: 'light_green',
  [SignalStrength.BearishD1]: 'dark_red',
  [SignalStrength.BearishD2]: 'light_red',
};

/** What an indicator says, stronger where it has said so last: `<app-signal-cell [type]="signal.value" [text]="text" />`. */
@Component({
  selector: 'app-signal-cell',
  template: '{{ text() }}',
  styles: `
    :host {
      display: grid;
      place-content: center;
      height: 30px;
      padding-inline: var(--sp-2);
      font-weight: var(--fw-strong);
    }
    :host(.dark_green) {
      background: color-mix(in srgb, var(--up) 40%, transparent);
    }
    :host(.light_green) {
      background: color-mix(in srgb, var(--up) 16%, transparent);
    }
    :host(.dark_red) {
      background: color-mix(in srgb, var(--down) 40%, transparent);
    }
    :host(.light_red) {
      background: color-mix(in srgb, var(--down) 16%, transparent);
    }
  `,
  host: { '[class]': 'background()' },
})
export class SignalCellComponent {
  /** A `SignalStrength`, also as a text. */
  readonly type = input.required<SignalStrength | string>();
  readonly text = input.required<string>();

  /**
   * `Number` lets 3 and "3" both find `dark_red`. A value without an entry gives an empty class.
   */
  protected readonly background = computed(() => backgrounds[Number(this.type())] ?? '');
}
