import { Component } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OrderSummaryComponent } from '@app/widget-framework/order-tickets/order-summary.component';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { PricesStoppedComponent } from '@app/widget-framework/price-age/prices-stopped.component';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { AwaitedCharges } from './awaited-charges';
import { OrderConfirmationComponent } from './order-confirmation.component';

/** The same step for the tickets of the workstation. */
@Component({
  selector: 'app-adv-order-confirmation',
  imports: [
    DemoMarkComponent,
    IconComponent,
    MatButtonModule,
    MatCheckbox,
    OrderSummaryComponent,
    PricesStoppedComponent,
    SingleClickDirective,
    TradingPasswordComponent,
  ],
  templateUrl: './order-confirmation.component.html',
  styleUrl: './order-confirmation.component.scss',
})
export class AdvOrderConfirmationComponent extends OrderConfirmationComponent {
  protected override readonly charges = new AwaitedCharges(this.lastStep.shownOrder);

  protected override get stopLossText(): string {
    return this.texts.STOP_PRICE;
  }
}
