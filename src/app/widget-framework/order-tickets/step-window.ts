import { Binding, Type, computed, effect, inject, untracked } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { WindowSize } from '@app/core/dialogs/window-sizes';

export interface ShownSteps {
  readonly component: Type<unknown>;
  readonly bindings: Binding[];
  readonly size?: WindowSize;
  /** What gets the focus afterwards, if it isn't the button that has opened the window. */
  readonly restoreFocus?: string;
  /** The customer can't leave meanwhile. */
  readonly isSending: () => boolean;
  /** Back to the form, with everything as it was typed. */
  readonly leave: () => void;
  /** The window is gone, and the focus is back where it was. */
  readonly closed?: () => void;
}

/**
 * What follows a form that stays in sight has a window, for as long as it is wanted. A click beside it doesn't close it: it
 * may be the second half of the double click that has opened it.
 */
export class StepWindow {
  private readonly dialogRenderService = inject(DialogRenderService);

  constructor(isWanted: () => boolean, { component, size = 'steps', isSending, leave, closed, ...shown }: ShownSteps) {
    const isShown = computed(isWanted);
    const onEscape = () => {
      if (!isSending()) leave();
    };
    const options = { mustAnswer: true, onEscape, ...shown };
    effect(onCleanup => {
      if (!isShown()) return;
      const { close, result } = untracked(() => this.dialogRenderService.open(component, undefined, size, options));
      if (closed) void result.then(closed);
      onCleanup(close);
    });
  }
}
