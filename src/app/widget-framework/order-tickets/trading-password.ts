import { DestroyRef, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { TradingPasswordCheck } from '@app/stores/trading/submission/trading-password-check.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** The trading password of one step: whether it is asked for, what was typed, and whether it is right. */
export class TradingPassword {
  readonly form = new FormGroup({
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });

  private readonly biometricService = inject(DeviceBiometricService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly notificationService = inject(NotificationService);
  private readonly passwordCheck = inject(TradingPasswordCheck);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private isGone = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
    });
  }

  get isAsked(): boolean {
    const { isMobileDevice } = this.deviceInformationService;
    return this.tradeUserDataStore.userEntity.shouldValidateTradingPassword(isMobileDevice);
  }

  get isHintShown(): boolean {
    return this.tradeUserDataStore.userEntity.shouldPasswordHintShown(this.deviceInformationService.isMobileDevice);
  }

  /** False when it is still to be typed; the user is told. */
  isGiven(): boolean {
    if (!this.isAsked || this.form.valid) return true;
    this.form.markAllAsTouched();
    this.refuse(this.localizationService.language.PASSWORD_FIELD_EMPTY);
    return false;
  }

  /** Gives the hash, if one is asked for; nothing when nothing may be sent, and the user knows why then. */
  async confirm(): Promise<{ readonly hash?: string } | undefined> {
    if (!this.isAsked) return {};
    if (!this.isGiven()) return undefined;
    const { password } = this.form.getRawValue();
    const check = await this.passwordCheck.check(password);
    if (this.isGone) return undefined;
    if (check.kind === 'valid') return { hash: check.hash };
    this.form.reset();
    const { TRADING_PASSWORD_NOT_CHECKED, TRADING_PASSWORD_WRONG } = this.localizationService.language;
    this.refuse(check.kind === 'wrong' ? TRADING_PASSWORD_WRONG : TRADING_PASSWORD_NOT_CHECKED);
    return undefined;
  }

  /** What was sent with it has been answered. */
  settle({ kind }: OrderOutcome, hash?: string): void {
    const { password } = this.form.getRawValue();
    if (kind === 'accepted' && hash) void this.saveTradingPasswordInDevice(hash, password);
  }

  /** Offers to confirm by face or finger from now on, in the phone app. */
  async saveTradingPasswordInDevice(hash: string, password: string): Promise<void> {
    this.loggerService.logInfo('Saving trading password to device', 'OrderConfirmationComponent');
    const { isNativeApp } = this.deviceInformationService;
    if (!isNativeApp || !this.biometricService.isBiometricSupported) return;
    const isChosen = await this.biometricService.checkBiometricTradingPwPrefSelected();
    if (isChosen && this.biometricService.isEnabledTradingPwBiometric) {
      await this.biometricService.saveTradinPwToMobileStorage(hash, password);
    } else await this.biometricService.showTradingPwBiometricPreferencePopup(hash, password);
  }

  private refuse(data: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
  }
}
