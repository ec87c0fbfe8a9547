/* eslint-disable @angular-eslint/component-selector, @angular-eslint/directive-selector -- templates know the pieces of
   the frame by these names */
import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';
import { reachByKeyboard } from './reach-by-keyboard';
import { WidgetContainerDirective } from './widget-container.directive';
import { WidgetFrameDirective } from './widget-frame.directive';

/** The frame of a widget. It asks the widget for everything that its inputs do not say. */
@Component({
  selector: 'widget-holder',
  template: `
    @if (isBusy()) {
      <div class="progress-line widget-frame__progress"></div>
    }
    <ng-content />
  `,
  host: { '[attr.aria-busy]': 'isBusy()' },
  providers: [{ provide: WidgetFrameDirective, useExisting: WidgetHolderComponent }],
})
export class WidgetHolderComponent extends WidgetFrameDirective {}

/** What a widget shows stands at the start of this row, how it shows it at the end. */
@Component({
  selector: 'widget-header',
  imports: [NgTemplateOutlet],
  template: `
    <ng-content />
    @if (frame?.links(); as links) {
      <div class="widget-nav">
        <ng-container *ngTemplateOutlet="links.template; context: links.context ?? null" />
      </div>
    }
  `,
  host: { class: 'widget-header', '[class.widget-header--large]': 'largeHeader()' },
})
export class WidgetHeaderComponent {
  readonly largeHeader = input(false);
  protected readonly frame = inject(WidgetFrameDirective, { optional: true });
}

/** The options of the widget. They report their own height, for bodies that are measured. */
@Component({
  selector: 'widget-options',
  template: '<ng-content />',
  host: { class: 'widget-options w-100' },
})
export class WidgetOptionsComponent {
  readonly height = output<number>();

  constructor() {
    reportHeight(height => {
      this.height.emit(height);
    });
  }
}

@Component({ selector: 'widget-body', template: '<ng-content />', host: { class: 'widget-body' } })
export class WidgetBodyComponent {}

/** Tells the frame how much is left for the body, and lets the keyboard scroll it. */
@Directive({ selector: 'widget-body, .widget-body' })
export class WidgetBodyHeightDirective {
  constructor() {
    reachByKeyboard();
    const frame = inject(WidgetFrameDirective, { optional: true });
    if (!frame) return;
    reportHeight(height => {
      frame.reportBodyHeight(height);
    });
  }
}

function reportHeight(report: (height: number) => void): void {
  if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const observer = new ResizeObserver(() => {
    report(element.offsetHeight);
  });
  observer.observe(element);
  inject(DestroyRef).onDestroy(() => {
    observer.disconnect();
  });
}

/** Everything that the template of a widget needs for its frame. */
export const WIDGET_FRAME = [
  WidgetHolderComponent,
  WidgetHeaderComponent,
  WidgetOptionsComponent,
  WidgetBodyComponent,
  WidgetBodyHeightDirective,
  WidgetContainerDirective,
] as const;
