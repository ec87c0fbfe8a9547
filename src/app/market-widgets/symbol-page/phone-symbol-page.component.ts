/*
 * Keeps the header of a symbol above a router outlet in which the tabs change. The symbol reaches
 * the header through `stock`, and the events of the outlet go to handlers inherited from the
 * layout base, so a change of tab leaves the header in place.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';

/** On phones everything about one symbol: its price, and below it the tabs with the rest. */
@Component({
  selector: 'app-phone-symbol-page',
  imports: [RouterOutlet, WidgetSymbolDetailsHeaderComponent],
  template: `
    <app-widget-symbol-details-header
      class="head"
      [stockObj]="stock()"
      [widgetId]="widgetId"
      [outletId]="outletId"
      [showNotifications]="false"
    />
    <router-outlet
      (activate)="onActivate($event)"
      (deactivate)="onDeactivate()"
      (attach)="onAttach($event)"
      (detach)="onDetach($event)"
    />
  `,
  styles: '.head { padding: var(--sp-2) var(--sp-3); }',
})
export class PhoneSymbolPageComponent extends LayoutBaseComponent {
  /**
   * Called without options, unlike in the overview tab, which passes an empty list of feeds.
   */
  protected readonly stock = followSymbol();
}
