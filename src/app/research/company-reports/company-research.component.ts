import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OpenRtaPanelComponent } from './open-rta-panel.component';
import { ProfileReportsListComponent } from './reports-list.component';

/** The tab with the research on a company. */
@Component({
  selector: 'app-company-research',
  imports: [OpenRtaPanelComponent, ProfileReportsListComponent],
  template: `
    <app-profile-reports-list />
    <app-open-rta-panel />
  `,
  styles: `
    :host {
      flex-flow: row wrap;
      align-items: flex-start;
      gap: var(--sp-2);
      padding: var(--sp-2);
    }
    app-profile-reports-list {
      flex: 2 1 480px;
      min-width: 0;
    }
    app-open-rta-panel {
      flex: 1 1 340px;
      min-width: 0;
    }
  `,
})
export class CompanyResearchComponent extends BaseWidgetComponent {}
