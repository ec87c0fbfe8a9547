import { Signal, afterNextRender, signal } from '@angular/core';

/** True once the component has been drawn: only then does the widget around it take up its symbol. */
export function onceDrawn(): Signal<boolean> {
  const isDrawn = signal(false);
  afterNextRender(() => {
    isDrawn.set(true);
  });
  return isDrawn.asReadonly();
}
