import { Component, input, linkedSignal } from '@angular/core';

/** A part of a ticket that most orders leave as it is: closed until something in it is used. */
@Component({
  selector: 'app-ticket-section',
  template: `
    <details [open]="isOpen()">
      <summary>{{ heading() }}</summary>
      <ng-content />
    </details>
  `,
  styles: `
    summary {
      padding: 4px 0;
      color: var(--accent-text);
      cursor: pointer;
    }
  `,
})
export class TicketSectionComponent {
  readonly heading = input.required<string>();
  /** The customer must see what is not as usual. */
  readonly isUsed = input(false);

  /** It doesn't close under the hand that takes back what was chosen. */
  protected readonly isOpen = linkedSignal<boolean, boolean>({
    source: this.isUsed,
    computation: (isUsed, previous) => isUsed || !!previous?.value,
  });
}
