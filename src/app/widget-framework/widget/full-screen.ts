import { DOCUMENT, ElementRef, Injector, afterNextRender, inject } from '@angular/core';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import type { OpenWindow } from '@app/core/dialogs/dialog-render.service';
import type { BaseWidgetComponent } from './base-widget.component';
import { HostWidgetDirective } from './host-widget.directive';
import type { MaximisedWidget } from './maximised-widget-dialog.component';

/** Shows a widget over the whole page. To be made while the widget is built. */
export class FullScreen {
  readonly #desktopBridgeService = inject(DesktopBridgeService);
  readonly #document = inject(DOCUMENT);
  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #host = inject(HostWidgetDirective, { self: true });
  readonly #injector = inject(Injector);

  open(widget: BaseWidgetComponent, options: Partial<MaximisedWidget>): OpenWindow {
    const data: MaximisedWidget = { parent: widget, element: this.#element, ...options };
    const opener = this.#document.activeElement;
    const opened = widget.dialog.open('maximisedWidget', data, 'fullScreen');
    widget.isMaximised = true;
    this.#desktopBridgeService.send('maximised', true);
    widget.maximisedDialogRef = opened;
    void opened.result.then(() => {
      widget.isMaximised = false;
      this.#desktopBridgeService.send('maximised', false);
      widget.maximisedDialogRef = undefined;
      if (this.#host.stage() === 'gone')
        this.#element.remove(); // closing has put it back where it stood
      else this.#returnFocus(opener);
    });
    return opened;
  }

  /** A button of the widget's own is out of sight in full screen: it can't have the focus before it is shown again. */
  #returnFocus(opener: Element | null): void {
    const { body } = this.#document;
    const giveFocus = () => {
      if (opener instanceof HTMLElement && this.#document.activeElement === body) opener.focus();
    };
    afterNextRender({ write: giveFocus }, { injector: this.#injector });
  }
}
