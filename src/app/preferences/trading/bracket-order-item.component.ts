import { Component } from '@angular/core';
import { BracketOrderPreferenceComponent } from '@app/widget-framework/order-tickets/bracket-order-preference.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** The limits of bracket orders, which tickets show too. */
@Component({
  selector: 'app-bracket-order-item',
  imports: [BracketOrderPreferenceComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.BRACKETS_ORDER">
      <app-preferences-bracket-order />
    </app-preference-item>
  `,
})
export class BracketOrderItemComponent extends PreferenceItemBase {}
