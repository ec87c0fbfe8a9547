import { Directive, ElementRef, afterNextRender, effect, inject, input, output, signal } from '@angular/core';

/** The widgets have taken their new height by then. */
const SETTLED_MS = 200;

/** Gives every widget inside the same height, in pixels. */
@Directive({ selector: '[appTabWidgetContainer]' })
export class TabWidgetContainerDirective {
  readonly widgetHeight = input<number>();
  /** The height, once the widgets have it. */
  readonly height = output<number>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly widgets = signal<readonly HTMLElement[]>([]);

  constructor() {
    afterNextRender(() => {
      this.widgets.set([...this.element.querySelectorAll<HTMLElement>('.widget')]);
    });
    effect(onCleanup => {
      const height = this.widgetHeight();
      if (!height || !this.widgets().length) return;
      for (const widget of this.widgets()) widget.style.height = `${height}px`;
      const settled = setTimeout(() => {
        this.height.emit(height);
      }, SETTLED_MS);
      onCleanup(() => {
        clearTimeout(settled);
      });
    });
  }
}
