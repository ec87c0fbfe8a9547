import { Component, ElementRef, inject, input, output, signal } from '@angular/core';

/** Below this a touch is a tap. */
const SLOP_PX = 10;
/** After a shorter swipe the slide falls back. */
const TURNING_SHARE = 0.5;

/** Its children stand side by side and one of them is shown; the finger turns to the next. */
@Component({
  selector: 'app-carousel',
  template: '<div class="track"><ng-content /></div>',
  host: {
    class: 'carousel',
    '[class.is-dragged]': 'offset() !== 0',
    '[style.--slide]': 'index()',
    '[style.--offset.px]': 'offset()',
    '(pointerdown)': 'start($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'end()',
    '(pointercancel)': 'cancel()',
  },
  styles: `
    :host {
      --direction: 1;
      display: block;
      overflow: clip;
      touch-action: pan-y pinch-zoom;
    }
    :host(:dir(rtl)) {
      --direction: -1;
    }
    .track {
      display: flex;
      height: 100%;
      transform: translateX(calc(var(--slide) * var(--direction) * -100% + var(--offset)));
      transition: transform var(--t-panel);
    }
    :host(.is-dragged) .track {
      transition: none;
    }
    .track > ::ng-deep * {
      flex: 0 0 100%;
      min-width: 0;
    }
  `,
})
export class CarouselComponent {
  readonly index = input.required<number>();
  readonly slideCount = input.required<number>();
  /** The user has turned to another slide. */
  readonly indexChange = output<number>();

  /** Pixels by which the finger has moved the slides. */
  protected readonly offset = signal(0);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private touch: PointerEvent | undefined;

  protected start(event: PointerEvent): void {
    if (event.pointerType === 'touch' && event.isPrimary) this.touch = event;
  }

  protected move(event: PointerEvent): void {
    // what lies in a slide may keep the finger to itself, as a chart does
    if (!this.touch || this.element.classList.contains('pointer-event-none')) return;
    const moved = event.clientX - this.touch.clientX;
    const isSwipe = Math.abs(moved) > Math.max(SLOP_PX, Math.abs(event.clientY - this.touch.clientY));
    if (this.offset() !== 0 || isSwipe) this.offset.set(this.slideBeside(moved) === this.index() ? 0 : moved);
  }

  protected end(): void {
    const moved = this.offset();
    const slide = this.slideBeside(moved);
    this.cancel();
    if (Math.abs(moved) > this.element.clientWidth * TURNING_SHARE) this.indexChange.emit(slide);
  }

  protected cancel(): void {
    this.touch = undefined;
    this.offset.set(0);
  }

  /** The slide that comes into view when the slides move; the shown one when there is none on that side. */
  private slideBeside(moved: number): number {
    const forwards = this.element.matches(':dir(rtl)') ? moved > 0 : moved < 0;
    return Math.min(Math.max(this.index() + (forwards ? 1 : -1), 0), this.slideCount() - 1);
  }
}
