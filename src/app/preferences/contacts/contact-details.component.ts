/*
 * Lets the customer edit his contact data, prove his mail address and mobile number, and save. The
 * last known record and his own edits are held apart and merged for display, so a refresh can
 * replace the first without losing the second. Typing also feeds the two verifications, which hold
 * a contact of their own and have to be kept in step on loading and cancelling. Saving checks the
 * changed contacts, sends the merged record, drops the edits that were sent and loads the profile
 * again.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { TranslationKey } from '@app/core/localization/translations';
import { Change, settledChange } from '@app/stores/trading/submission/change';
import { CustomerProfile } from '@app/stores/trading/user/customer-profile.service';
import { EmailVerification } from '@app/stores/trading/user/email-verification';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { FirstFieldDirective } from '@app/widget-framework/shared-controls/first-field.directive';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { ContactProofComponent } from './contact-proof.component';
import { ContactRecord, profileUpdate, readContact } from './contact-record';
import { CountryFieldComponent } from './country-field.component';
import { MobileVerification } from './mobile-verification';
import { PhoneFieldComponent } from './phone-field.component';

/** Who the customer is and how he can be reached, and the proof that mail address and mobile number are his. */
@Component({
  selector: 'app-contact-details',
  imports: [
    ContactProofComponent,
    CountryFieldComponent,
    DataStateComponent,
    FIELD,
    FirstFieldDirective,
    IconButtonComponent,
    PhoneFieldComponent,
    PreferenceItemComponent,
  ],
  templateUrl: './contact-details.component.html',
  styleUrl: './contact-details.component.scss',
})
export class ContactDetailsComponent extends PreferenceItemBase {
  private readonly profile = inject(CustomerProfile);
  private readonly change = new Change({ accepted: 'CONTACT_SAVED', refused: 'CONTACT_NOT_SAVED' });
  override readonly isSaving = this.change.isSending;
  private readonly mobileField = viewChild<PhoneFieldComponent>('mobile');

  protected readonly emailVerification = new EmailVerification();
  protected readonly mobileVerification = new MobileVerification();
  protected readonly state = this.profile.state;
  /**
   * Replaced as a whole by a loaded profile or an accepted save; undefined until the first one has
   * arrived.
   */
  private readonly stored = signal<ContactRecord | undefined>(undefined);
  /** What the customer has changed. No answer of the back end touches it. */
  private readonly typed = signal<Partial<ContactRecord>>({});
  /** Undefined until the profile is there: saved before that, empty fields would replace it. */
  protected readonly customerInfo = computed((): ContactRecord | undefined => {
    const stored = this.stored();
    // Edits are spread last and win over the stored values, also when a field was emptied to ''.
    return stored && { ...stored, ...this.typed() };
  });

  protected readonly jobFields = computed(() => [
    { name: 'jobTitle', id: 'jobTitle', label: this.texts.JOB_TITLE } as const,
    { name: 'empName', id: 'empName', label: this.texts.EMPLOYER_NAME } as const,
    { name: 'empAddress', id: 'empAddress', label: this.texts.EMPLOYER_ADD } as const,
    { name: 'empNature', id: 'empDesignation', label: this.texts.NATURE_OF_BUSINESS } as const,
  ]);

  protected override onInit(): void {
    void this.onRefresh();
  }

  protected type(name: keyof ContactRecord, text: string): void {
    this.typed.update(typed => ({ ...typed, [name]: text }));
    if (name === 'email') this.emailVerification.contact.set(text);
    if (name === 'primaryMobile') this.mobileVerification.contact.set(text);
  }

  protected async onRefresh(): Promise<void> {
    const profile = await this.profile.load();
    // A load that brings no profile leaves the fields as they are.
    if (profile) this.take(profile.customerRecord);
  }

  protected async onClickVerifyMobile(): Promise<void> {
    const field = this.mobileField();
    // A field that isn't rendered counts as invalid, so no code is requested then.
    if (!field?.isValid()) {
      this.showSnackBar(this.texts.ENTER_VALID_MOBILE, 'snack-fail');
      return;
    }
    // The code goes to the number that he sees, with the country that stands before it.
    if (field.text() !== this.mobileVerification.contact()) this.type('primaryMobile', field.text());
    // Comes after the number was taken over, since the verification works with its own contact.
    await this.mobileVerification.verify();
  }

  override async onClickSave(): Promise<void> {
    const contact = this.customerInfo();
    // A second click during a save does nothing, and neither does one before the profile is there.
    if (this.isSaving() || !contact) return;
    const fault = this.findFault();
    if (fault) {
      this.showSnackBar(this.texts[fault], 'snack-fail');
      return;
    }
    await this.send(contact);
  }

  protected onClickCancel(): void {
    // Without edits the fields show the stored record again; the verifications have to be set back
    // separately, because they don't read it.
    this.typed.set({});
    const { email = '', primaryMobile = '' } = this.stored() ?? {};
    this.emailVerification.contact.set(email);
    this.mobileVerification.contact.set(primaryMobile);
  }

  protected isChanged(name: keyof ContactRecord): boolean {
    // Compares values, not edits: a text that was changed and then typed back to the stored one
    // counts as unchanged.
    return this.customerInfo()?.[name] !== this.stored()?.[name];
  }

  /** Who changes his address need not mend a number that the back end has kept for years. */
  private findFault(): TranslationKey | undefined {
    // The mail address is checked first, so with two faults the customer is told of this one.
    if (this.isChanged('email') && !this.emailVerification.isSound()) return 'ENTER_VALID_EMAIL';
    return this.isChanged('primaryMobile') && !this.mobileField()?.isValid() ? 'ENTER_VALID_MOBILE' : undefined;
  }

  /** The back end keeps some of what was emptied, so what it has now is shown. */
  private async send(contact: ContactRecord): Promise<void> {
    // Kept before the waiting starts, because the customer can go on typing while the request is
    // under way.
    const sent = this.typed();
    const outcome = await this.change.send(TradeRequests.UserProfileUpdate, profileUpdate(contact));
    // Anything but an accepted change leaves the edits in place, so the customer can try again.
    if ((await settledChange(outcome))?.kind !== 'accepted') return;
    // Stored before the edits are dropped; the other way round the fields would fall back to the
    // old values until the refresh.
    this.stored.set(contact);
    this.forget(sent);
    void this.onRefresh();
  }

  /** What was typed since then stays. */
  private forget(sent: Partial<ContactRecord>): void {
    // If 'Clerk' was sent as the job title and the field now says 'Manager', the edit stays; if it
    // still says 'Clerk', it goes. A field first edited after sending is undefined in what was
    // sent, so it stays too.
    const isNewer = ([name, text]: [string, string]) => sent[name as keyof ContactRecord] !== text;
    this.typed.update(typed => Object.fromEntries(Object.entries(typed).filter(isNewer)));
  }

  private take(record: TradeRecord): void {
    this.stored.set(readContact(record));
    this.emailVerification.take(record);
    this.mobileVerification.take(record);
    // Read after both verifications took the record, so that what the customer has typed has the
    // last word.
    const { email, primaryMobile } = this.typed();
    // Compared with undefined because '' is an edit as well: a field that he emptied must not get
    // the stored address back.
    if (email !== undefined) this.emailVerification.contact.set(email);
    if (primaryMobile !== undefined) this.mobileVerification.contact.set(primaryMobile);
  }
}
