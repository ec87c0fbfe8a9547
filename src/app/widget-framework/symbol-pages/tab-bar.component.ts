import { Directionality } from '@angular/cdk/bidi';
import {
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DomChangeDirective } from '../dom-change/dom-change.directive';
import { TabItem } from './tab-item';

/** The tabs of a page, in one row that scrolls where it has no room: it fades where there are more. */
@Component({
  selector: 'app-tab-bar',
  imports: [DomChangeDirective],
  template: `
    <nav
      #row
      class="tabs"
      [class.tabs--phone]="isMobileDevice"
      [attr.data-active]="activeTab()?.id"
      (appDomChange)="onDomChange()"
      (focusin)="onFocus($event.target)"
      (scroll)="markEnds()"
    >
      @for (tab of tabs(); track tab.id) {
        @let isActive = tab.id === activeTab()?.id;
        <button
          type="button"
          [class.active]="isActive"
          [attr.aria-current]="isActive ? 'page' : null"
          [title]="texts[tab.label]"
          (click)="selected.emit(tab)"
        >
          {{ texts[tab.label] }}
          @if (tab.enableNewChip) {
            <span class="chip chip--new">{{ texts.NEW }}</span>
          }
        </button>
      }
    </nav>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    .tabs {
      overflow: auto hidden;
      scrollbar-width: none;
      mask-image: linear-gradient(
        to right,
        transparent,
        #000 var(--fade-left, 0),
        #000 calc(100% - var(--fade-right, 0px)),
        transparent
      );
    }
    :host(.has-more-left) {
      --fade-left: 40px;
    }
    :host(.has-more-right) {
      --fade-right: 40px;
    }
    .tabs button {
      flex: none;
    }
    .tabs button:focus-visible {
      box-shadow: var(--focus-ring-inset); /* the row would cut off one around it */
    }
    .tabs button.active::after {
      bottom: 0;
    }
    .tabs--phone button {
      height: var(--h-control-large);
    }
  `,
})
export class TabBarComponent<Tab extends Pick<TabItem, 'id' | 'label' | 'enableNewChip'>> {
  readonly tabs = input.required<readonly Tab[]>();
  readonly activeTab = input<Tab>();
  readonly selected = output<Tab>();

  private readonly directionality = inject(Directionality);
  private readonly deviceInformationService = inject(DeviceInformationService);
  protected readonly texts = injectTexts();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');

  constructor() {
    const document = inject(DOCUMENT);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
      const observer = new ResizeObserver(() => {
        this.markEnds();
      });
      observer.observe(this.row().nativeElement);
      destroyRef.onDestroy(() => {
        observer.disconnect();
      });
    });
    let shown: Tab['id'] | undefined;
    afterRenderEffect(() => {
      const id = this.activeTab()?.id;
      const hasLeft = shown !== undefined && shown !== id;
      shown = id;
      // A link within the tab before is gone with it: who uses the keyboard alone would begin anew else.
      if (hasLeft && document.activeElement === document.body) {
        this.element.querySelector<HTMLElement>('.active')?.focus({ preventScroll: true });
      }
    });
  }

  protected get isMobileDevice(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }

  /** The row has other tabs, or another one is active: the active one has to be in sight. */
  protected onDomChange(): void {
    this.show(this.element.querySelector('.active'));
    this.markEnds();
  }

  /** Only the keyboard's: the row would move away from under a mouse button that is still held down. */
  protected onFocus(tab: EventTarget | null): void {
    if (tab instanceof Element && tab.matches(':focus-visible')) this.show(tab);
  }

  protected markEnds(): void {
    const { scrollWidth, clientWidth, scrollLeft } = this.row().nativeElement;
    const isRtl = this.directionality.valueSignal() === 'rtl';
    const hidden = scrollWidth - clientWidth;
    const onLeft = isRtl ? hidden + scrollLeft : scrollLeft; // there it counts from the right, downwards
    const { classList } = this.element;
    classList.toggle('has-more-left', onLeft > 1);
    classList.toggle('has-more-right', hidden - onLeft > 1);
  }

  private show(tab: Element | null): void {
    tab?.scrollIntoView({ block: 'nearest', inline: 'center', behavior: 'smooth' });
  }
}
