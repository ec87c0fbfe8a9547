import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { OneTimeCode } from '@app/widget-framework/one-time-code/one-time-code';
import { OneTimeCodeComponent } from '@app/widget-framework/one-time-code/one-time-code.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { DeviceRecord } from './device-record';

/** Signs one device out, with a code that only its owner gets. Closes with true when the list may have changed. */
@Component({
  selector: 'app-remove-device-preference',
  imports: [OneTimeCodeComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.ACTIVE_SESSIONS">
      <p>{{ question() }}</p>
      <app-one-time-code fieldId="remove-device-code" [code]="code" [isLocked]="isSaving()" (entered)="send()" />
      <button itemAction type="button" class="btn btn--primary" [disabled]="isSaving()" (click)="send()">
        {{ texts.SEND }}
      </button>
    </app-preference-item>
  `,
})
export class RemoveDevicePreferenceComponent extends PreferenceItemBase {
  declare readonly popupData: DeviceRecord | undefined;
  private readonly tradeInquiries = inject(TradeInquiries);

  protected readonly code = new OneTimeCode();
  protected readonly question = computed(() => {
    const { userDeviceName = '', userDeviceId = '' } = this.popupData ?? {};
    return this.texts.REMOVE_DEVICE_CONFIRM.replace('|DEVICE|', () => userDeviceName || userDeviceId);
  });

  protected override onInit(): void {
    void this.code.ask();
  }

  protected async send(): Promise<void> {
    const typed = this.isSaving() ? undefined : this.code.confirm();
    if (!typed) return;
    this.isSaving.set(true);
    const { userDeviceId } = this.popupData ?? {};
    const { RemoveDevice } = TradeRequests;
    const outcome = await this.tradeInquiries.ask(RemoveDevice, userDeviceId, typed.otpId, typed.pinNumber);
    this.isSaving.set(false);
    this.code.settle(outcome);
    if (!outcome) return;
    if (outcome.kind === 'answered') this.showSnackBar(this.texts.DEVICE_REMOVED, 'snack-success');
    else this.showSnackBar(outcome.reason, outcome.kind === 'silent' ? 'snack-warning' : 'snack-fail');
    if (outcome.kind !== 'refused') this.closeDialog(true);
  }
}
