import { Component, inject, input } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** Leads to what new orders begin with. An order in which nothing was typed yet begins like that at once. */
@Component({
  selector: 'app-ticket-settings',
  imports: [IconButtonComponent],
  template: `
    @if (isThere) {
      <button
        appIconButton="uni-settings icon--small"
        [aria-label]="texts.ORDER_TICKET_SETTINGS"
        (click)="open()"
      ></button>
    }
  `,
  styles: ':host { display: contents; }',
})
export class TicketSettingsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly isThere = 'orderTicketPreferences' in inject(VIEW_LOADERS);
  protected readonly texts = injectTexts();
  private readonly dialogRenderService = inject(DialogRenderService);

  protected async open(): Promise<void> {
    await this.dialogRenderService.open('orderTicketPreferences', {}, 'settings').result;
    this.ticket().beginAgain();
  }
}
