import { CdkDrag } from '@angular/cdk/drag-drop';
import { Component, ElementRef, ViewEncapsulation, inject, input } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { Translations } from '@app/core/localization/translations';
import { CentralizedConfigDataService, isChoice } from '@app/core/navigation/centralized-config-data.service';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';

/** A ticket for whatever can be ordered. */
export interface FramedTicket {
  readonly texts: Translations;
  readonly invokeAsPopup: boolean;
  readonly orderEntity: Pick<OrderEntity, 'exchangeCode' | 'step' | 'symbolCode'>;
  /** What is ordered, where that can still change while the ticket is open. */
  readonly orderedName?: () => string;
  closeDialog(): void;
}

/** What stands around every order ticket: in a window of its own a title to move it by. */
@Component({
  selector: 'app-ticket-frame',
  imports: [CdkDrag, IconButtonComponent, MatDialogTitle, WIDGET_FRAME],
  template: `
    <widget-holder>
      @if (ticket().invokeAsPopup) {
        @defer (on immediate) {
          <h2
            mat-dialog-title
            cdkDrag
            cdkDragRootElement=".cdk-overlay-pane"
            [attr.aria-label]="heading() + ' ' + symbolName()"
          >
            <span>{{ heading() }}</span>
            <span class="sym muted grow">{{ symbolName() }}</span>
            <ng-content select="[titleAction]" />
            <button
              appIconButton="uni-close"
              [aria-label]="ticket().texts.CLOSE"
              [disabled]="ticket().orderEntity.step === 'sending'"
              (click)="ticket().closeDialog()"
            ></button>
          </h2>
        } @placeholder {
          <h2 class="mat-mdc-dialog-title">{{ heading() }}</h2>
        }
      }
      <widget-body><ng-content /></widget-body>
    </widget-holder>
  `,
  styleUrl: './ticket-frame.component.scss',
  encapsulation: ViewEncapsulation.None,
  host: {
    class: 'ticket-frame',
    '[class.is-dialog]': 'ticket().invokeAsPopup',
    '(mousedown)': 'chooseSymbol()',
    '(keydown)': 'onKey($event)',
  },
})
export class TicketFrameComponent {
  readonly ticket = input.required<FramedTicket>();
  readonly heading = input.required<string>();
  readonly symbolName = input('');
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly frame = inject(CentralizedConfigDataService);

  protected onKey(event: KeyboardEvent): void {
    if (isChoice(event)) this.chooseSymbol();
  }

  /** Whoever fills in the ticket of a page means its symbol by the keys of the frame too. */
  protected chooseSymbol(): void {
    const { exchangeCode, symbolCode } = this.ticket().orderEntity;
    const isInWindow = !!this.element.closest('.cdk-overlay-container');
    if (!isInWindow && exchangeCode && symbolCode) this.frame.activeStockEntity = { exchangeCode, symbolCode };
  }
}
