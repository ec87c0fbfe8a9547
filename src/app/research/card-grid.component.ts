import { Component } from '@angular/core';

/** Cards side by side: three columns, two where there is less room, one on phones. */
@Component({
  selector: 'app-card-grid',
  template: '<ng-content />',
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(max(min(100%, 372px), 30%), 1fr));
      grid-auto-rows: minmax(260px, max-content);
      gap: var(--sp-2);
      padding: var(--sp-2);
    }
    :host ::ng-deep > * {
      display: flex;
      flex-direction: column;
      min-width: 0;
    }
    :host ::ng-deep app-chart {
      flex: 1 1 180px;
    }
  `,
})
export class CardGridComponent {}
