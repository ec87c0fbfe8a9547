import { Component, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';

/** What ends a step of the builder: it stays in view, with what is still missing beside the button that leads on. */
@Component({
  selector: 'app-step-end',
  template: `
    @if (isWaiting()) {
      <div class="progress-line"></div>
    }
    <div class="spoken" role="status">{{ isWaiting() ? texts.SENDING_REQUEST : '' }}</div>
    <p role="status">{{ note() }}</p>
    <ng-content />
    @if (label(); as text) {
      <button
        type="button"
        class="btn btn--primary btn--large"
        [disabled]="isDisabled() || isWaiting()"
        (click)="next.emit()"
      >
        {{ text }}
      </button>
    }
  `,
  styles: `
    :host {
      position: sticky;
      bottom: 0;
      z-index: var(--z-sticky);
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2);
      align-items: center;
      justify-content: flex-end;
      padding: var(--sp-3) 0;
      margin-top: auto;
      background: var(--surface-1);
      border-top: 1px solid var(--line-2);
    }
    p {
      flex: 1;
      margin: 0;
      font-size: var(--fs-control);
      color: var(--text-2);
    }
    .progress-line {
      width: 100%;
    }
  `,
})
export class StepEndComponent {
  /** Of the button that leads on; without it there is none. */
  readonly label = input<string>();
  readonly note = input('');
  readonly isDisabled = input(false);
  readonly isWaiting = input(false);
  readonly next = output();

  protected readonly texts = injectTexts();
}
