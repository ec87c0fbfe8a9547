import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { PasswordCheck, TradingPasswordCheck } from '@app/stores/trading/passwords/trading-password-check.service';
import { OutcomeMessages } from '@app/stores/trading/submission/outcome-messages';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { InquiryOutcome } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

interface GivenPassword {
  readonly password: string;
  /** Known of one that was stored. */
  readonly hash?: string;
}

/**
 * The trading password of one screen: whether it is asked for, where it comes from, and whether it is right. The screen
 * shows it by `<app-trading-password>`, confirms before it sends, and settles with what became of the request.
 */
export class TradingPassword {
  readonly form = new FormGroup({
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  /** The customer shows his face or finger in place of typing. */
  readonly isBiometricTradingPassword = signal(false);
  /** A new one each time that nothing was sent and he is to type it now; none once he does. */
  readonly refusal = signal<{ readonly reason?: string } | undefined>(undefined);

  private readonly biometricService = inject(DeviceBiometricService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loggerService = inject(LoggerService);
  private readonly messages = inject(OutcomeMessages);
  private readonly notificationService = inject(NotificationService);
  private readonly passwordCheck = inject(TradingPasswordCheck);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly texts = injectTexts();

  /** Typed and found right; worth storing once the request has gone well. */
  private proven: Required<GivenPassword> | undefined;
  private isGone = false;

  /** The log names the screen. */
  constructor(private readonly screen: string) {
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
    });
    this.passwordCheck.expired.pipe(takeUntilDestroyed()).subscribe(() => {
      this.isBiometricTradingPassword.set(false);
    });
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      this.refusal.set(undefined);
    });
    void this.checkBiometricTradingPasswordEnabled();
  }

  get isAsked(): boolean {
    const { isMobileDevice } = this.deviceInformationService;
    return this.tradeUserDataStore.userEntity.shouldValidateTradingPassword(isMobileDevice);
  }

  get isTyped(): boolean {
    return this.isAsked && !this.isBiometricTradingPassword();
  }

  get isHintShown(): boolean {
    return this.tradeUserDataStore.userEntity.shouldPasswordHintShown(this.deviceInformationService.isMobileDevice);
  }

  /** False when it is still to be typed; the user is told. */
  isGiven(): boolean {
    if (!this.isTyped || this.form.valid) return true;
    this.refuse(this.texts.PASSWORD_FIELD_EMPTY);
    return false;
  }

  /** Gives the hash, if one is asked for; nothing when nothing may be sent, and the user knows why then. */
  async confirm(): Promise<{ readonly hash?: string } | undefined> {
    this.messages.beginAttempt();
    if (!this.isAsked) return {};
    if (!this.isGiven()) return undefined;
    const isStored = this.isBiometricTradingPassword();
    const given: GivenPassword | undefined = isStored ? await this.unlock() : this.form.getRawValue();
    const check = given && (await this.passwordCheck.check(given.password, given.hash));
    if (!check || this.isGone) return undefined;
    if (check.kind === 'valid') {
      this.proven = isStored ? undefined : { password: given.password, hash: check.hash };
      return { hash: check.hash };
    }
    if (isStored && check.kind !== 'unchecked') this.passwordCheck.expire();
    this.form.reset();
    this.refuse(this.reasonOf(check));
    return undefined;
  }

  /** What was sent with it has been answered, or nobody has answered in time. */
  settle(outcome: OrderOutcome | InquiryOutcome | undefined): void {
    const { proven } = this;
    this.proven = undefined;
    this.form.reset();
    const isDone = outcome?.kind === 'accepted' || outcome?.kind === 'answered';
    if (isDone && proven) void this.saveTradingPasswordInDevice(proven.hash, proven.password);
  }

  /** Offers to confirm by face or finger from now on, in the phone app. */
  async saveTradingPasswordInDevice(hash: string, password: string): Promise<void> {
    this.loggerService.logInfo('Saving trading password to device', this.screen);
    if (!this.hasBiometrics()) return;
    if (await this.isBiometricsWanted()) await this.biometricService.saveTradinPwToMobileStorage(hash, password);
    else await this.biometricService.showTradingPwBiometricPreferencePopup(hash, password);
    await this.checkBiometricTradingPasswordEnabled();
  }

  private async checkBiometricTradingPasswordEnabled(): Promise<void> {
    if (!this.hasBiometrics()) return;
    const isStored = (await this.isBiometricsWanted()) && (await this.biometricService.checkTradingPwSavedInDevice());
    this.loggerService.logInfo(`Trading password ${isStored ? '' : 'not '}saved in device`, this.screen);
    this.isBiometricTradingPassword.set(isStored);
  }

  private hasBiometrics(): boolean {
    return this.deviceInformationService.isNativeApp && this.biometricService.isBiometricSupported;
  }

  /** False also when the phone can't say; the service has logged it. */
  private async isBiometricsWanted(): Promise<boolean> {
    const isChosen = await this.biometricService.checkBiometricTradingPwPrefSelected().catch(() => false);
    return isChosen && this.biometricService.isEnabledTradingPwBiometric;
  }

  /** Whoever isn't recognised, or doesn't want to be, types his password: the field comes back. */
  private async unlock(): Promise<GivenPassword | undefined> {
    const isConfirmed = await this.biometricService.promptTradingPasswordConfirmation();
    const saved = isConfirmed ? await this.biometricService.getSavedTradingPw() : undefined;
    if (saved) return { password: saved.plainTradingPassword, hash: saved.hashedTradingPassword };
    this.isBiometricTradingPassword.set(false);
    this.refusal.set({});
    return undefined;
  }

  private reasonOf({ kind }: PasswordCheck): string {
    const { INVALID_TRADING_PASSWORD, RESET_TRADING_PW, TRADING_PASSWORD_NOT_CHECKED } = this.texts;
    if (kind === 'unchecked') return TRADING_PASSWORD_NOT_CHECKED;
    return kind === 'mustBeReset' ? RESET_TRADING_PW : INVALID_TRADING_PASSWORD;
  }

  private refuse(reason: string): void {
    this.refusal.set({ reason });
    const message = { data: reason, panelClass: 'snack-fail', isSpokenByField: this.isTyped } as const;
    this.notificationService.notify(NotificationTypes.SnackBar, message);
  }
}
