/*
 * Shows a name and, where there is an explanation, a button that unfolds it below. The explanation
 * is also the button's label, so screen readers have it without unfolding.
 */
import { Component, input, signal } from '@angular/core';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';

/** A name with an explanation for those who ask for it. */
@Component({
  selector: 'app-explained-name',
  imports: [IconButtonComponent],
  template: `
    <div class="name">
      {{ name() }}
      @if (explanation(); as text) {
        <button
          appIconButton="uni-info icon--small"
          [aria-label]="text"
          [attr.aria-expanded]="isOpen()"
          (click)="isOpen.set(!isOpen())"
        ></button>
      }
    </div>
    @if (isOpen()) {
      <p class="hint">{{ explanation() }}</p>
    }
  `,
  styles: `
    .name {
      display: flex;
      align-items: center;
      gap: var(--sp-1);
      height: 20px;
    }
    .icon-btn {
      width: 20px;
      height: 20px;
    }
    .hint {
      font-weight: var(--fw-text);
      margin-bottom: var(--sp-1);
    }
  `,
})
export class ExplainedNameComponent {
  readonly name = input.required<string>();
  /**
   * Undefined or empty draws no button.
   */
  readonly explanation = input<string>();

  /**
   * Flipped by each click and closed at first; a new name or explanation doesn't reset it.
   */
  protected readonly isOpen = signal(false);
}
