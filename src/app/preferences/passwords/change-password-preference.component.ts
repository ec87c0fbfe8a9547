/*
 * Changes one password, for login or for trading, and then may offer to use biometrics with the
 * new one. The route's data picks the section, which in turn decides the title, the form's id and
 * the boxes. Saving runs through PasswordForm; the offer follows only when the outcome says that
 * the password was changed.
 */
import { Component, inject } from '@angular/core';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { BiometricOffer } from '@app/core/native/biometric-offer.service';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { loginSection, tradingSection } from '@app/widget-framework/password-form/password-boxes';
import { PasswordForm } from '@app/widget-framework/password-form/password-form';
import { PasswordSectionComponent } from '@app/widget-framework/password-form/password-section.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** A new login or trading password, whichever the route says. The customer stays logged in. */
@Component({
  selector: 'app-change-password-preference',
  imports: [PasswordSectionComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts[section.title]">
      <form [id]="formId" [attr.aria-label]="texts[section.title]" (submit)="$event.preventDefault(); onClickSave()">
        <!-- Tells the browser's password manager whose password this is. -->
        <input type="hidden" name="username" autocomplete="username" [value]="userState.username" />
        <app-password-section [form]="form" [section]="section" />
      </form>
      @if (form.errorMessage(); as message) {
        <p role="status" [class]="form.isError() ? 'red-text' : 'green-text'">{{ message }}</p>
      }
      <button
        itemAction
        type="submit"
        class="btn btn--primary"
        [attr.aria-label]="texts.BTN_SAVE + ' · ' + texts[section.title]"
        [attr.form]="formId"
        [disabled]="form.disableSave()"
      >
        {{ texts.BTN_SAVE }}
      </button>
    </app-preference-item>
  `,
  styles: `
    form {
      display: grid;
      gap: var(--sp-4);
    }
  `,
})
export class ChangePasswordPreferenceComponent extends PreferenceItemBase {
  private readonly biometricOffer = inject(BiometricOffer);
  private readonly biometricService = inject(DeviceBiometricService);
  private readonly commonHelperService = inject(CommonHelperService);

  /**
   * Read once from the snapshot when the component is created. Any mode other than trading, a
   * missing one included, gives the login section.
   */
  protected readonly section = this.route.snapshot.data['mode'] === LoginKind.Trade ? tradingSection : loginSection;
  /**
   * The save button sits outside the form element and submits it through this id. It is built from
   * the section, so the field must come after it.
   */
  protected readonly formId = `change-password-${this.section.kind}`;
  protected readonly form = new PasswordForm(() => [this.section]);

  override async onClickSave(): Promise<void> {
    // Taken before the save, so that the offers below work with what was typed when it began.
    const { newPassword, newTradingPassword } = this.form.passwords();
    const outcome = await this.form.save();
    // Without an outcome, or with one of another kind, no offer is made.
    if (outcome?.kind !== 'changed') return;
    // A login password that isn't empty marks a change of login; otherwise the change was one of
    // the trading password.
    if (newPassword) await this.biometricOffer.make(newPassword);
    else await this.offerForTrading(newTradingPassword);
  }

  /** Who logs in by face or finger may confirm by them too. */
  private async offerForTrading(password: string): Promise<void> {
    // Goes through the conditions from the immediate ones to the one that has to be awaited, and
    // hashes the password only after all of them hold.
    if (!this.deviceInformationService.isNativeApp || !this.biometricService.isBiometricSupported) return;
    if (!(await this.biometricService.checkBiometricPrefSelected())) return;
    const hash = await this.commonHelperService.hashPasswordWithWorker(password);
    // The popup is given both forms of the password, the hash and the typed text.
    await this.biometricService.showTradingPwBiometricPreferencePopup(hash, password);
  }
}
