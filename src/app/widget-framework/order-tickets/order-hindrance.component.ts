import { Component, inject, input } from '@angular/core';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { IconComponent } from '../icon/icon.component';

/** Says in the form of a ticket why its order can't be sent now. */
@Component({
  selector: 'app-order-hindrance',
  imports: [IconComponent],
  template: `
    @if (orderSubmissions.hindranceOf(order()); as hindrance) {
      <p class="note"><app-icon name="triangle-alert icon--small" />{{ hindrance }}</p>
    }
  `,
  styles: ':host { display: contents; }',
  host: { role: 'status' },
})
export class OrderHindranceComponent {
  readonly order = input.required<OrderEntity>();
  protected readonly orderSubmissions = inject(OrderSubmissions);
}
