/*
 * Lets the customer switch biometric confirmation of trades on or off. The toggle is a local draft
 * that starts from the service's current value, is corrected once the asynchronous check has
 * answered, and reaches the service when the save button is clicked.
 */
import { Component, inject, signal } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** Fingerprint or face in place of the trading password. */
@Component({
  selector: 'app-biometric-trading-preference',
  imports: [MatSlideToggle, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.TRADING_PASSWORD">
      <mat-slide-toggle hideIcon [checked]="isBiometricToggle()" (change)="isBiometricToggle.set($event.checked)">
        {{ texts.ENABLE_BIOMETRIC_AUTH_TRADE }}
      </mat-slide-toggle>
      <button itemAction type="button" class="btn btn--primary" (click)="onClickSaveBiometricTradingPref()">
        {{ texts.BTN_SAVE }}
      </button>
    </app-preference-item>
  `,
})
export class BiometricTradingPreferenceComponent extends PreferenceItemBase {
  private readonly biometricService = inject(DeviceBiometricService);

  protected readonly isBiometricToggle = signal(this.biometricService.isEnabledTradingPwBiometric);

  protected override onInit(): void {
    void this.load();
  }

  protected async onClickSaveBiometricTradingPref(): Promise<void> {
    // On a device without biometric support the click ends here, with neither a save nor a
    // message.
    if (!this.biometricService.isBiometricSupported) return;
    // Awaited, so that a rejected save doesn't reach the success message.
    await this.biometricService.saveBiometricTradingPwPreference(this.isBiometricToggle());
    this.showSnackBar(this.texts.SAVED_SUCCESSFULLY, 'snack-success');
  }

  /** What the phone can't say stays as it was. */
  private async load(): Promise<void> {
    // A failed check counts as not known, so the toggle keeps the value it was created with. The
    // service's flag is read again after a successful one.
    const isKnown = await this.biometricService.checkBiometricTradingPwPrefSelected().catch(() => false);
    if (isKnown) this.isBiometricToggle.set(this.biometricService.isEnabledTradingPwBiometric);
  }
}
