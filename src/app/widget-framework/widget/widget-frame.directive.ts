import { DestroyRef, Directive, computed, inject, input, output, signal } from '@angular/core';
import { HostWidgetDirective } from './host-widget.directive';
import { NavLinks } from './widget-fields';

/** What the frames of widgets have in common. What an input does not say comes from the widget around the frame. */
@Directive({
  host: {
    class: 'widget-frame',
    '[class.widget-frame--card]': 'isCard()',
    '[class.widget-frame--popup]': 'isPopup()',
    '[style.height.px]': 'shownHeight()',
  },
})
export class WidgetFrameDirective {
  readonly widgetId = input<string>();
  readonly widgetHeight = input<number>();
  readonly navLinks = input<NavLinks | false>();
  readonly popupMode = input<boolean>();
  readonly addCard = input<boolean>();
  /** The height left for the body, in pixels, whenever it changes. */
  readonly height = output<number>();

  readonly bodyHeight = signal<number | undefined>(undefined);

  private readonly host = inject(HostWidgetDirective, { optional: true });

  readonly isBusy = computed(() => this.host?.widget?.isBusy ?? false);
  readonly links = computed(() => this.navLinks() ?? this.host?.widget?.navLinks ?? false);
  protected readonly isCard = computed(() => this.addCard() ?? this.host?.widget?.addCardClass ?? false);
  protected readonly isPopup = computed(() => this.popupMode() ?? this.host?.widget?.popupMode ?? false);
  /** Full screen knows no height of a layout. */
  protected readonly shownHeight = computed(() =>
    this.host?.widget?.isMaximised ? undefined : (this.widgetHeight() ?? this.host?.widget?.height),
  );

  constructor() {
    if (!this.host) return;
    const { host } = this;
    host.frame ??= this;
    inject(DestroyRef).onDestroy(() => {
      if (host.frame === this) host.frame = undefined;
    });
  }

  reportBodyHeight(height: number): void {
    this.bodyHeight.set(height);
    this.height.emit(height);
  }
}
