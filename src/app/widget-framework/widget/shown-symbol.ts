import { Injector, effect, inject, untracked } from '@angular/core';
import { Subscription } from 'rxjs';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import type { BaseWidgetComponent } from './base-widget.component';
import { Hold } from './hold';
import { HostWidgetDirective } from './host-widget.directive';
import { symbolInAddress, symbolOf } from './symbol-of';
import { areLinked, hasAreas } from './widget-links';

type SymbolHook = (previous: SymbolPair | undefined, current: SymbolPair, event?: SymbolChange) => void;

/**
 * Which symbol a widget shows: first that of its host, its dialog, its address or the application, then each one that
 * somebody chooses whom the widget follows. To be made while the widget is built.
 */
export class ShownSymbol {
  /** What belongs to the symbol that is shown. */
  readonly hold = new Hold();
  /** The template around the widget says which one; then nobody else does. */
  isBound = false;

  readonly #host = inject(HostWidgetDirective, { self: true });
  readonly #injector = inject(Injector);
  readonly #widget: BaseWidgetComponent;
  readonly #hook: SymbolHook;
  #offered: SymbolPair | undefined;
  #shown: SymbolPair | undefined;
  #changes: Subscription | undefined;

  constructor(widget: BaseWidgetComponent, hook: SymbolHook) {
    this.#widget = widget;
    this.#hook = hook;
  }

  takeBound(): void {
    this.isBound = true;
    const symbol = this.#widget.exgStock;
    if (symbol && !isSameSymbol(symbol, this.#shown)) this.#widget.changeSymbol(symbol);
  }

  /** Follows the application, and in the workstation the widgets of the same colour. */
  follow(): void {
    if (this.isBound) return;
    const { notificationService, userState } = this.#widget;
    const take = (event?: SymbolChange | null) => {
      const symbol = symbolOf(event) ?? symbolOf(userState.defaultSymbol);
      if (symbol && this.#isInView && this.#isMeant(event ?? {})) this.#widget.changeSymbol(symbol, event ?? undefined);
    };
    this.#changes = notificationService.listen(NotificationTypes.SymbolChange, take, true);
    const address = () => {
      const symbol = symbolInAddress(this.#widget.queryParams);
      untracked(() => {
        this.#followAddress(symbol);
      });
    };
    effect(address, { injector: this.#injector });
  }

  stop(): void {
    this.#changes?.unsubscribe();
  }

  /** The widget has come into view. */
  appear(): void {
    this.#shown = undefined;
    const symbol = this.#firstSymbol();
    if (symbol) this.#widget.changeSymbol(symbol);
    else this.#awaitSymbol();
  }

  change(symbol: SymbolPair, event?: SymbolChange): void {
    const previous = this.#shown;
    this.#widget.exgStock = symbol;
    if (!this.#isInView) return;
    this.#shown = symbol;
    this.hold.release();
    this.#hook(previous, symbol, event);
  }

  get #isInView(): boolean {
    return untracked(this.#host.isInView);
  }

  /** The page goes on with another symbol: by a link to itself, or by the browser's own way back. */
  #followAddress(symbol: SymbolPair | undefined): void {
    if (!symbol || !this.#isInView || isSameSymbol(symbol, this.#offered)) return;
    this.#offered = symbol;
    if (!isSameSymbol(symbol, this.#shown)) this.#widget.changeSymbol(symbol);
  }

  /** In the workstation a widget that selects a symbol speaks to itself and to the widgets of its colour. */
  #isMeant({ widgetId, outletId }: SymbolChange): boolean {
    if (!widgetId || !outletId || !hasAreas(this.#widget)) return true;
    return areLinked(this.#widget.widgetLibraryService, { widgetId, outletId }, this.#widget);
  }

  /** A new customer has no symbol until he, or the first list that he sees, chooses one. */
  #awaitSymbol(): void {
    const waiting = effect(
      () => {
        const symbol = symbolOf(this.#widget.userState.defaultSymbol);
        if (!symbol) return;
        untracked(() => {
          this.#widget.changeSymbol(symbol);
        });
      },
      { injector: this.#injector },
    );
    this.hold.add(() => {
      waiting.destroy();
    });
  }

  /** A page that comes back keeps its symbol, unless it is asked for another one than the last time. */
  #firstSymbol(): SymbolPair | undefined {
    const { exgStock, popupData, queryParams, userState } = this.#widget;
    const offered = symbolOf(popupData) ?? symbolInAddress(queryParams) ?? symbolOf(userState.defaultSymbol);
    const isNew = !!this.#offered && !isSameSymbol(offered, this.#offered);
    this.#offered = offered;
    return isNew && !this.isBound ? offered : (exgStock ?? offered);
  }
}
