import { Directionality } from '@angular/cdk/bidi';
import { Component, DestroyRef, ElementRef, afterNextRender, inject, signal, viewChild } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { IconComponent } from '../icon/icon.component';

/** So much of what is in sight stays there, so that nobody loses his place. */
const TURNED_PART = 0.75;

/**
 * Buttons side by side that scroll where they have no room. The row fades where there are more, and has arrows for a mouse
 * without a wheel; the keyboard reaches the buttons themselves.
 */
@Component({
  selector: 'app-scrolled-row',
  imports: [IconComponent],
  template: `
    <div #row class="row" (scroll)="markEnds()" (focusin)="onFocus($event.target)">
      <div #content class="content"><ng-content /></div>
    </div>
    @if (!device.isTouchDevice) {
      @if (hasMoreLeft()) {
        <button type="button" class="more more--left" tabindex="-1" aria-hidden="true" (click)="turn(-1)">
          <app-icon name="uni-angle-left" />
        </button>
      }
      @if (hasMoreRight()) {
        <button type="button" class="more more--right" tabindex="-1" aria-hidden="true" (click)="turn(1)">
          <app-icon name="uni-angle-right" />
        </button>
      }
    }
  `,
  styleUrl: './scrolled-row.component.scss',
  host: { '[class.has-more-left]': 'hasMoreLeft()', '[class.has-more-right]': 'hasMoreRight()' },
})
export class ScrolledRowComponent {
  private readonly directionality = inject(Directionality);
  protected readonly device = inject(DeviceInformationService);
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  protected readonly hasMoreLeft = signal(false);
  protected readonly hasMoreRight = signal(false);

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
      const observer = new ResizeObserver(() => {
        this.markEnds();
      });
      observer.observe(this.row().nativeElement);
      observer.observe(this.content().nativeElement);
      destroyRef.onDestroy(() => {
        observer.disconnect();
      });
    });
  }

  /** Brings one of the buttons into sight. */
  show(button: Element | null): void {
    button?.scrollIntoView({ block: 'nearest', inline: 'center', behavior: 'smooth' });
  }

  /** Only the keyboard's: the row would move away from under a mouse button that is still held down. */
  protected onFocus(button: EventTarget | null): void {
    if (button instanceof Element && button.matches(':focus-visible')) this.show(button);
  }

  protected turn(direction: 1 | -1): void {
    const { nativeElement: row } = this.row();
    row.scrollBy({ left: direction * row.clientWidth * TURNED_PART, behavior: 'smooth' });
  }

  protected markEnds(): void {
    const { scrollWidth, clientWidth, scrollLeft } = this.row().nativeElement;
    const isRtl = this.directionality.valueSignal() === 'rtl';
    const hidden = scrollWidth - clientWidth;
    const onLeft = isRtl ? hidden + scrollLeft : scrollLeft; // there it counts from the right, downwards
    this.hasMoreLeft.set(onLeft > 1);
    this.hasMoreRight.set(hidden - onLeft > 1);
  }
}
