import { DOCUMENT, Injectable, inject } from '@angular/core';

/**
 * Keeps what is typed while the field that it is meant for is on its way. Otherwise the first letters are lost, or reach
 * the page below, and a hasty customer gets another symbol than the one he has typed.
 */
@Injectable({ providedIn: 'root' })
export class TypedAhead {
  private readonly document = inject(DOCUMENT);
  private listening: AbortController | undefined;
  private typed = { text: '', isEntered: false };

  listen(): void {
    this.take();
    this.listening = new AbortController();
    const { signal } = this.listening;
    const keep = (event: KeyboardEvent) => {
      this.keep(event);
    };
    this.document.addEventListener('keydown', keep, { capture: true, signal });
  }

  /** From here on the keys go where the focus is. */
  take(): { readonly text: string; readonly isEntered: boolean } {
    const { typed } = this;
    this.listening?.abort();
    this.typed = { text: '', isEntered: false };
    return typed;
  }

  private keep(event: KeyboardEvent): void {
    const { key, ctrlKey, altKey, metaKey } = event;
    const { text } = this.typed;
    if (ctrlKey || altKey || metaKey) return;
    if (key === 'Enter') this.typed.isEntered = true;
    else if (key === 'Backspace') this.typed.text = text.slice(0, -1);
    else if ([...key].length === 1) this.typed.text = text + key;
    else return;
    event.preventDefault();
    event.stopPropagation();
  }
}
