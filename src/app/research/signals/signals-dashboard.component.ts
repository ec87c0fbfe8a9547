import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';

/** What the customer looks for, above the signals that there are. */
@Component({
  selector: 'app-signals-dashboard',
  imports: [RouterOutlet],
  template: `
    <div class="signal-dashboard-container">
      <div><router-outlet name="outlet1" (activate)="onActivate($event, 1)" (deactivate)="onDeactivate(1)" /></div>
      <div class="list">
        <router-outlet name="outlet2" (activate)="onActivate($event, 2)" (deactivate)="onDeactivate(2)" />
      </div>
    </div>
  `,
  styles: `
    :host,
    .signal-dashboard-container,
    .list {
      display: flex;
      flex: 1 1 0;
      flex-direction: column;
      min-height: 0;
    }
  `,
})
export class SignalsDashboardComponent extends LayoutBaseComponent {}
