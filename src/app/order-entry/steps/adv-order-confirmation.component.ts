import { Component } from '@angular/core';
import { CONFIRMATION_PARTS, OrderConfirmationComponent } from './order-confirmation.component';

/** The same step for the tickets of the workstation. */
@Component({
  selector: 'app-adv-order-confirmation',
  imports: [CONFIRMATION_PARTS],
  templateUrl: './order-confirmation.component.html',
  styleUrl: './order-confirmation.component.scss',
})
export class AdvOrderConfirmationComponent extends OrderConfirmationComponent {}
