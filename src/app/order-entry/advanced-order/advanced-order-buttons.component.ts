import { Component, inject, input, inputBinding } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AdvancedOrderType } from '@app/stores/trading/tickets/order-conditions';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { AdvancedOrderWindowComponent } from './advanced-order-window.component';

/** Opens the condition and the bracket of a ticket's order, and marks the one that it has. */
@Component({
  selector: 'app-advanced-order-buttons',
  imports: [IconComponent, MatButtonModule],
  template: `
    @let conditions = ticket().entry.conditions;
    @for (type of conditions.advancedOrderSelectionTypes; track type) {
      <button matButton="outlined" type="button" [id]="type + '_' + ticket().uniqueId" (click)="open(type)">
        {{ type === 'Bracket' ? texts.BRACKET_ORD : texts.ADVANCED_ORD }}
        @if (type === conditions.advancedOrderType) {
          <app-icon iconPositionEnd name="check icon--small" />
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2);
    }

    button {
      flex: 1 1 auto;
    }
  `,
})
export class AdvancedOrderButtonsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly texts = injectTexts();
  private readonly dialogRenderService = inject(DialogRenderService);

  /** Who leaves the window without OK finds the order as it was. */
  protected async open(type: AdvancedOrderType): Promise<void> {
    const { ticket } = this;
    const { entry } = ticket();
    const restore = entry.conditions.remember();
    const bindings = [inputBinding('ticket', ticket), inputBinding('selectedType', () => type)];
    const isKept = await this.dialogRenderService.open<boolean>(AdvancedOrderWindowComponent, undefined, 'choice', {
      bindings,
    }).result;
    if (!isKept) entry.change(restore);
  }
}
