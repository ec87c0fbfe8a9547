import { CdkPortalOutlet } from '@angular/cdk/portal';
import { Component, DestroyRef, Injector, ViewEncapsulation, afterNextRender, inject } from '@angular/core';
import { MatDialogContainer } from '@angular/material/dialog';
import { INITIAL_FOCUS } from './initial-focus';

const STEP_PX = 24;
const MOST_STEPS = 5;

/**
 * Holds a dialog that is not modal: the user goes on with the page behind it, by pointer and screen reader. The keyboard
 * goes round in it until Escape leaves it. Material's own container takes the focus back and hides the page.
 */
@Component({
  selector: 'app-popup-container',
  imports: [CdkPortalOutlet],
  template: '<ng-template cdkPortalOutlet />',
  host: {
    class: 'popup-window',
    '[style.translate]': 'offset',
    '(pointerdown)': 'comeForward()',
    '(focusin)': 'comeForward()',
  },
  encapsulation: ViewEncapsulation.None,
  styles: `
    .popup-window.mat-mdc-dialog-container {
      display: flex;
      flex-direction: column;
      width: 100%;
      height: 100%;
      max-width: 100vw;
      max-height: 100vh;
      border-radius: var(--r-3);
      background: var(--surface-3);
      box-shadow: var(--shadow-dialog);
      overflow: hidden auto;
    }
    /* Nothing else parts it from the page in contrast themes. */
    @media (forced-colors: active) {
      .popup-window.mat-mdc-dialog-container {
        border: 2px solid;
      }
    }
    .popup-window .mat-mdc-dialog-title {
      flex: none;
      font-size: var(--fs-title);
      font-weight: var(--fw-strong);
    }
    /* While a modal dialog is open, Material's rule for the content of its own would take the widget's width away. */
    .popup-window > .widget.mat-mdc-dialog-component-host {
      display: flex;
    }
    /* It stays where the window would be without its offset, over the edge of the window before it. */
    .cdk-overlay-pane:has(> .popup-window) {
      max-width: 100vw !important;
      pointer-events: none;
    }
    .popup-window {
      pointer-events: auto;
    }
  `,
})
export class PopupContainerComponent extends MatDialogContainer {
  /** The last one is in front. */
  private static readonly open: PopupContainerComponent[] = [];

  /** Beside the window before it, which it would hide else. */
  protected readonly offset = stepAside(PopupContainerComponent.open.length);

  private readonly injector = inject(Injector);

  constructor() {
    super();
    const { open } = PopupContainerComponent;
    open.push(this);
    inject(DestroyRef).onDestroy(() => open.splice(open.indexOf(this), 1));
    // At once: were its level set by the first touch, a menu that is still closing would get the rest of the click.
    afterNextRender(() => {
      this.comeForward();
    });
  }

  protected comeForward(): void {
    const { open } = PopupContainerComponent;
    if (open.at(-1) !== this) open.push(...open.splice(open.indexOf(this), 1));
    // Below modal dialogs and menus, which keep the level of all overlays, unless it was opened from the dialog.
    for (const [index, { _elementRef }] of open.entries()) {
      const layer = _elementRef.nativeElement.closest<HTMLElement>('.cdk-global-overlay-wrapper');
      if (layer) layer.style.zIndex = isOverDialog(layer) ? '' : `calc(var(--z-popup) - ${open.length - index})`;
    }
  }

  /** The page is hidden from screen readers once the focus is trapped, which never happens here. */
  protected override _trapFocus(): void {
    const focus = () => {
      const element = this._elementRef.nativeElement;
      if (element.contains(this._document.activeElement)) return;
      (element.querySelector<HTMLElement>(INITIAL_FOCUS) ?? element).focus();
    };
    if (this._config.autoFocus !== false) afterNextRender(focus, { injector: this.injector });
  }
}

/** Overlays stand in the page in the order in which they were opened. */
function isOverDialog(layer: Element): boolean {
  const { previousElementSibling: before } = layer;
  return !!before && (before.matches('.cdk-overlay-dark-backdrop') || isOverDialog(before));
}

/** As far as there is room: whatever is below the edge of the page can't be reached. */
function stepAside(openWindows: number): string {
  const distance = `${STEP_PX * (openWindows % MOST_STEPS)}px`;
  return ['100vw', '100vh'].map(page => `clamp(0px, (${page} - 100%) / 2, ${distance})`).join(' ');
}
