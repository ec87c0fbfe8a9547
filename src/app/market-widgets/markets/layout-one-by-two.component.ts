import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';

/** Two cards: side by side where there is room, else one above the other. */
@Component({
  selector: 'app-layout-one-by-two',
  imports: [RouterOutlet],
  template: `
    <div class="first">
      <router-outlet name="outlet1" (activate)="onActivate($event, 1)" (deactivate)="onDeactivate(1)" />
    </div>
    <div class="second">
      <router-outlet name="outlet2" (activate)="onActivate($event, 2)" (deactivate)="onDeactivate(2)" />
    </div>
  `,
  styles: `
    :host {
      display: grid;
      flex: none;
      grid-template-columns: minmax(0, 1fr);
    }
    div {
      display: flex;
      flex-direction: column;
      min-width: 0;
      min-height: 0;
    }
    .second {
      border-top: 1px solid var(--line-2);
    }
    @media (width >= 1100px) {
      :host {
        grid-template-columns: minmax(0, 2fr) minmax(0, 1fr);
        flex: 1 1 0;
      }
      .second {
        border-top: 0;
        border-inline-start: 1px solid var(--line-2);
      }
    }
  `,
})
export class LayoutOneByTwoComponent extends LayoutBaseComponent {}
