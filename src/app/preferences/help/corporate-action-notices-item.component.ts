import { Component } from '@angular/core';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** When customers hear of what companies do. The brokerage keeps it, so it is saved there, not with the preferences. */
@Component({
  selector: 'app-corporate-action-notices-item',
  imports: [PreferenceItemComponent, ViewSlotComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.CORPORATE_ACTION_NOTICES">
      <app-view-slot view="corporateActionNotices" />
    </app-preference-item>
  `,
})
export class CorporateActionNoticesItemComponent extends PreferenceItemBase {}
