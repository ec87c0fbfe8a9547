import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';

/** The place of everything that moves the customer's money. */
@Component({
  selector: 'app-trade-requests',
  imports: [RouterOutlet],
  template: `
    <router-outlet
      (activate)="onActivate($event)"
      (deactivate)="onDeactivate()"
      (attach)="onAttach($event)"
      (detach)="onDetach($event)"
    />
  `,
  styles: ':host { display: block; height: 100%; }',
})
export class TradeRequestsComponent extends LayoutBaseComponent {}
