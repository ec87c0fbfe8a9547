/*
 * Asks for a one-time code as soon as it opens and sends it with the device's id to have that
 * device removed. The Change tracks the request and supplies the locked state for the button and
 * the code field. Its outcome goes to the code first and then decides whether the dialog closes.
 */
import { Component, computed } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { Change } from '@app/stores/trading/submission/change';
import { OneTimeCode } from '@app/widget-framework/one-time-code/one-time-code';
import { OneTimeCodeComponent } from '@app/widget-framework/one-time-code/one-time-code.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { DeviceRecord } from './device-record';

/** Signs one device out, with a code that only its owner gets. Closes with the outcome when the list may have changed. */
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
  /**
   * With declare no field is created here; a plain redeclaration could reset what the base class
   * has set to undefined.
   */
  declare readonly popupData: DeviceRecord | undefined;
  /**
   * The name is given as a function because deviceName is initialised further down and can't be
   * read yet.
   */
  private readonly change = new Change({
    name: () => this.deviceName(),
    accepted: 'DEVICE_REMOVED',
    refused: 'DEVICE_NOT_REMOVED',
  });
  override readonly isSaving = this.change.isSending;

  protected readonly code = new OneTimeCode();
  /**
   * The || also passes over an empty name, which a default value alone wouldn't do. Without
   * popupData the result is an empty text.
   */
  private readonly deviceName = computed(() => {
    const { userDeviceName = '', userDeviceId = '' } = this.popupData ?? {};
    return userDeviceName || userDeviceId;
  });
  /**
   * The signal itself is the replacement: replace calls it and inserts its result literally. As a
   * plain string, a device name with $& in it would be read as a pattern.
   */
  protected readonly question = computed(() => this.texts.REMOVE_DEVICE_CONFIRM.replace('|DEVICE|', this.deviceName));

  protected override onInit(): void {
    void this.code.ask();
  }

  protected async send(): Promise<void> {
    // Both the button and the code field lead here, so a second call during sending stops before
    // confirm is reached.
    const typed = this.isSaving() ? undefined : this.code.confirm();
    if (!typed) return;
    const { userDeviceId } = this.popupData ?? {};
    const outcome = await this.change.send(TradeRequests.RemoveDevice, userDeviceId, typed.otpId, typed.pinNumber);
    this.code.settle(outcome);
    // An unknown outcome closes too, since the device may be gone by then. After a refusal the
    // dialog stays open.
    if (outcome?.kind === 'accepted' || outcome?.kind === 'unknown') this.closeDialog(outcome);
  }
}
