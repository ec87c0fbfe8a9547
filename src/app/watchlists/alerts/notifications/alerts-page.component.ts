import { Component } from '@angular/core';
import { AlertsNotificationsComponent } from './alerts-notifications.component';

/** The page to which the bell leads. */
@Component({
  selector: 'app-alerts-page',
  imports: [AlertsNotificationsComponent],
  template: `<app-alerts-notifications />`,
  styles: `
    :host {
      display: flex;
      flex: 1 1 auto;
      flex-direction: column;
      height: 100%;
      min-height: 0;
    }
    app-alerts-notifications {
      flex: 1 1 auto;
      min-height: 0;
    }
  `,
})
export class AlertsPageComponent {}
