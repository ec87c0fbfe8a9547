import { Component } from '@angular/core';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-states-section',
  imports: [IconComponent, SayPipe],
  templateUrl: './states-section.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(4, minmax(0, 1fr));
      gap: var(--gap-area);
      background: var(--surface-0);
    }
    :host > div {
      height: 216px;
      border-radius: var(--r-2);
      background: var(--surface-1);
      overflow: hidden;
    }
    .ghosts {
      display: flex;
      gap: var(--sp-3);
      align-items: center;
      height: 25px;
      padding: 0 var(--sp-4);
      border-bottom: 1px solid var(--line-1);
    }
    .ghost {
      width: 40px;
    }
  `,
})
export class StatesSectionComponent {
  protected readonly ghostWidths = [70, 107, 104, 101, 98, 95, 92];
}
