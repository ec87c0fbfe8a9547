/*
 * Lays out three cards with a router outlet in each, and hands what the outlets report (activate,
 * deactivate, attach, detach) to the inherited handlers together with the number of the card.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';

/** Three widgets side by side; where there is less room, the third stands below the others. */
@Component({
  selector: 'app-layout-two',
  imports: [RouterOutlet],
  template: `
    <div class="stock-profile-quote">
      @for (number of outlets; track number) {
        <div class="card">
          <router-outlet
            [name]="'outlet' + number"
            (activate)="onActivate($event, number)"
            (deactivate)="onDeactivate(number)"
            (attach)="onAttach($event, number)"
            (detach)="onDetach($event, number)"
          />
        </div>
      }
    </div>
  `,
  styleUrl: './layout-two.component.scss',
})
export class LayoutTwoComponent extends LayoutBaseComponent {
  /**
   * A number is both the end of an outlet's name, as in outlet2, and what tells the inherited
   * handlers which card an event came from.
   */
  protected readonly outlets = [1, 2, 3];
}
