import { DestroyRef, Directive, computed, inject, signal } from '@angular/core';
import type { BaseWidgetComponent } from './base-widget.component';
import type { WidgetFrameDirective } from './widget-frame.directive';

/** Stands on the element of every widget, so that what lies inside finds the widget by injection. */
@Directive()
export class HostWidgetDirective {
  /** The widget around this one. */
  readonly parent = inject(HostWidgetDirective, { optional: true, skipSelf: true });
  /** The widgets in this one, also those that its outlets hold. */
  readonly children = new Set<HostWidgetDirective>();
  widget: BaseWidgetComponent | undefined;
  frame: WidgetFrameDirective | undefined;
  /** A page that is kept in the background is hidden, with everything in it. */
  readonly stage = signal<'new' | 'shown' | 'hidden' | 'gone'>('new');
  readonly isInView = computed(() => this.stage() === 'shown');

  constructor() {
    this.parent?.children.add(this);
    inject(DestroyRef).onDestroy(() => {
      this.parent?.children.delete(this);
    });
  }
}
