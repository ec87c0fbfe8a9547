import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogTitle } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OrderSummaryComponent } from '../summary/order-summary.component';
import { SingleClickDirective } from '../ticket/single-click.directive';
import { OrderConfirmationComponent } from './order-confirmation.component';

/** The same step for the tickets of the workstation, of which several may stand side by side. */
@Component({
  selector: 'app-adv-order-confirmation',
  imports: [
    IconComponent,
    MatButtonModule,
    MatDialogTitle,
    MatInputModule,
    OrderSummaryComponent,
    ReactiveFormsModule,
    SingleClickDirective,
  ],
  templateUrl: './order-confirmation.component.html',
  styleUrl: './order-confirmation.component.scss',
})
export class AdvOrderConfirmationComponent extends OrderConfirmationComponent {
  protected override get stopLossText(): string {
    return this.texts.STOP_PRICE;
  }

  /** It is the one that was sent. */
  protected override clearAdvancedOrder(): void {}
}
