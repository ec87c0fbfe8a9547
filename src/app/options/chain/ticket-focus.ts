import { DOCUMENT, ElementRef, Injector, afterNextRender, inject } from '@angular/core';
import { take } from 'rxjs';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { KeysForTicket } from '@app/widget-framework/order-tickets/keys-for-ticket.service';

const TICKET = '.ticket-side';

/**
 * Whoever has chosen a price goes on in the ticket beside it, where he types how many contracts. Who works with the keyboard
 * is back at his price once the order has left. To be made where injection is possible.
 */
export class TicketFocus {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly document = inject(DOCUMENT);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly keysForTicket = inject(KeysForTicket);
  private readonly isTouchDevice = inject(DeviceInformationService).isTouchDevice;
  /** Nothing after a click: then the pointer chooses on. */
  private origin: HTMLElement | undefined;
  /** A ticket that stands there from before takes no focus. */
  private hasChosen = false;

  constructor() {
    this.element.addEventListener('keydown', ({ key, target }) => {
      if (key === 'Escape' && target instanceof Element && target.closest(TICKET)) this.goBack();
    });
  }

  /** To be called when a price has been chosen. */
  remember(): void {
    this.hasChosen = true;
    const { activeElement: active } = this.document;
    this.origin = active instanceof HTMLElement && active.matches(':focus-visible') ? active : undefined;
    if (this.canEnter) this.keysForTicket.expect();
    this.enter();
  }

  /** Also once the ticket has been built. */
  enter(): void {
    if (!this.canEnter) return;
    const field = () => this.element.querySelector<HTMLElement>(`${TICKET} input:enabled`);
    afterNextRender(() => field()?.focus(), { injector: this.injector });
  }

  /** The window of an order gives the focus back to the ticket first. */
  goBackAfterOrder(): void {
    this.dialogRenderService
      .allDialogClosedObserver()
      .pipe(take(1))
      .subscribe(() => {
        setTimeout(() => {
          this.goBack();
        });
      });
  }

  /** After a touch, a field would call the keyboard. */
  private get canEnter(): boolean {
    return this.hasChosen && (!!this.origin || !this.isTouchDevice);
  }

  private goBack(): void {
    if (this.origin?.isConnected) this.origin.focus();
  }
}
