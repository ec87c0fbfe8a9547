import { Directionality } from '@angular/cdk/bidi';
import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  effect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import EmblaCarousel, { EmblaCarouselType } from 'embla-carousel';

/** Its children stand side by side and one of them is shown, or as many as are wanted; the finger turns to the next. */
@Component({
  selector: 'app-carousel',
  template: '<div class="track"><ng-content /></div>',
  host: { class: 'carousel', '[style.--slides]': 'slidesPerView()' },
  styles: `
    :host {
      display: block;
      overflow: clip;
      touch-action: pan-y pinch-zoom;
    }
    .track {
      display: flex;
      height: 100%;
    }
    .track > ::ng-deep * {
      flex: 0 0 calc(100% / var(--slides));
      min-width: 0;
    }
  `,
})
export class CarouselComponent {
  readonly index = input.required<number>();
  readonly slidesPerView = input(1);
  /** The user has turned to another slide. */
  readonly indexChange = output<number>();

  private readonly directionality = inject(Directionality);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly carousel = signal<EmblaCarouselType | undefined>(undefined);

  constructor() {
    afterNextRender(() => {
      if ('IntersectionObserver' in globalThis) this.carousel.set(this.create()); // not in tests without a laid-out page
    });
    effect(() => this.carousel()?.reInit({ direction: this.directionality.valueSignal() }));
    effect(() => this.carousel()?.scrollTo(this.index()));
    inject(DestroyRef).onDestroy(() => this.carousel()?.destroy());
  }

  private create(): EmblaCarouselType {
    const carousel = EmblaCarousel(this.element, {
      startIndex: this.index(),
      duration: 15,
      breakpoints: { '(prefers-reduced-motion: reduce)': { duration: 0 } },
      watchFocus: false,
      // what lies in a slide may keep the finger to itself, as a chart does; the mouse marks text and moves columns
      watchDrag: (_, event) => 'touches' in event && !this.element.classList.contains('pointer-event-none'),
    });
    carousel.on('pointerUp', () => {
      this.turn(carousel);
    });
    // other slides may have come or gone in front of the one that is shown
    carousel.on('reInit', () => {
      carousel.scrollTo(this.index(), true);
    });
    return carousel;
  }

  /** Only a swipe over more than half a slide turns to the next, however fast it was. */
  private turn(carousel: EmblaCarouselType): void {
    const nearest = Math.round(carousel.scrollProgress() * (carousel.scrollSnapList().length - 1));
    carousel.scrollTo(nearest);
    if (nearest !== this.index()) this.indexChange.emit(nearest);
  }
}
