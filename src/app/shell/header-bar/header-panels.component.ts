/*
 * Loads the market and account panels on demand and folds away what doesn't fit into the header's
 * height. A ResizeObserver measures the parts and sets `isFolding`; focus, Escape and the button
 * change `isUnfolded`. While unfolded, the measuring rests, and it is positions on the page, not
 * widths, that decide what counts as hidden.
 */
import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  Type,
  afterNextRender,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ViewLoader } from '@app/core/navigation/view-loaders';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { HEADER_PANELS } from './header-panels';

/** The market and the accounts, side by side in a `header`. */
@Component({
  selector: 'app-header-panels',
  imports: [IconButtonComponent, NgComponentOutlet],
  templateUrl: './header-panels.component.html',
  styles: ':host { display: contents; }',
  host: { '(keydown.escape)': 'fold()' },
})
export class HeaderPanelsComponent {
  /** They need what the frame waits for. */
  readonly isReady = input(false);

  protected readonly texts = injectTexts();
  /**
   * Null until the panel's code has arrived, and for good if HEADER_PANELS names no loader.
   */
  protected readonly marketPanel = signal<Type<unknown> | null>(null);
  protected readonly accountPanel = signal<Type<unknown> | null>(null);

  private readonly injector = inject(Injector);
  /**
   * Not required, unlike `parts`: the button may be absent from the view, and `fold` then leaves
   * the focus where it is.
   */
  private readonly more = viewChild<unknown, ElementRef<HTMLElement>>('more', { read: ElementRef });
  private readonly parts = viewChild.required<ElementRef<HTMLElement>>('parts');
  /** A part of the market panel has no room. */
  protected readonly isFolding = signal(false);
  protected readonly isUnfolded = signal(false);

  constructor() {
    const { market, account } = inject(HEADER_PANELS);
    // The panels load independently, so a slow one doesn't hold up the other.
    void this.load(market).then(panel => {
      this.marketPanel.set(panel);
    });
    void this.load(account).then(panel => {
      this.accountPanel.set(panel);
    });
    // Fetched here because `inject()` would throw in the callback below, which runs after the
    // constructor.
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
      const parts = this.parts().nativeElement;
      const observer = new ResizeObserver(() => {
        // While unfolded, `isFolding` keeps its last value, since the layout then says nothing
        // about the folded one.
        if (!this.isUnfolded()) this.isFolding.set(this.isBelowHeader(parts));
      });
      observer.observe(parts);
      destroyRef.onDestroy(() => {
        observer.disconnect();
      });
    });
  }

  /** The keyboard reaches what is folded away, too. */
  protected showFolded({ target }: FocusEvent): void {
    if (target instanceof Element && this.isBelowHeader(target)) this.isUnfolded.set(true);
  }

  /** From what is out of sight then, the focus goes to the button that unfolds it. */
  protected fold(): void {
    if (!this.isUnfolded()) return;
    this.isUnfolded.set(false);
    // The positions are right only once the folded state is rendered. The injector is passed along
    // because an event handler has no injection context.
    afterNextRender(
      () => {
        const focused = this.parts().nativeElement.querySelector(':focus');
        if (focused && this.isBelowHeader(focused)) this.more()?.nativeElement.focus();
      },
      { injector: this.injector },
    );
  }

  /**
   * Moving between elements inside keeps the parts open. If the focus goes elsewhere or nowhere
   * (`relatedTarget` is null), they fold, and the focus isn't drawn back as in `fold`.
   */
  protected foldAfter({ currentTarget, relatedTarget }: FocusEvent): void {
    const stays =
      currentTarget instanceof Node && relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
    if (!stays) this.isUnfolded.set(false);
  }

  private isBelowHeader(element: Element): boolean {
    const header = element.closest('.header');
    // One pixel of tolerance absorbs rounding: with the header ending at 48, an element ending at
    // 49 still fits and one at 49.5 doesn't. Outside a `.header` nothing counts as below.
    return !!header && element.getBoundingClientRect().bottom > header.getBoundingClientRect().bottom + 1;
  }

  private async load(loader: ViewLoader | undefined): Promise<Type<unknown> | null> {
    return (await loader?.()) ?? null;
  }
}
