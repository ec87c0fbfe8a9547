import { Directive, Input, signal } from '@angular/core';
import { BaseWidgetComponent } from './base-widget.component';

/** A widget that fills the area in which it is placed when its host says so. */
@Directive()
export abstract class WidgetModeComponent extends BaseWidgetComponent {
  readonly #widgetMode = signal(false);

  @Input()
  get isWidgetMode(): boolean {
    return this.#widgetMode();
  }

  set isWidgetMode(isWidgetMode: boolean) {
    this.#widgetMode.set(isWidgetMode);
  }

  /** Areas have a button for it in their bar, windows in their frame. */
  protected get canMaximise(): boolean {
    const hasItsOwnFrame = this.isWidgetMode || !!this.dialogPlace.dialogRef;
    return !hasItsOwnFrame && !this.hideMaximize && !this.isMobileDevice;
  }

  /** The widget itself names its symbol and lets the user choose another: nothing around it does. */
  protected get hasSymbolInput(): boolean {
    if (this.isOneStopTrading) return false;
    const { symbolInput }: { readonly symbolInput?: boolean } = this.popupData ?? {};
    const isPage = !this.tabHeaderPageId && !this.swipeable && !this.popupData && this.symbolOwner === this;
    return this.isWidgetMode || this.isSingleWidget || (this.isMobileDevice && isPage) || !!symbolInput;
  }
}
