/*
 * Picks one of two explanations by how the customer is registered, and adds the contacts of the
 * call center as far as the configuration has them.
 */
import { Component, computed, inject } from '@angular/core';
import { CustomerDeclaration } from '@protocol/codes/accounts';
import { ConfigService } from '@app/core/configuration/config.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Tells a customer who can't sign an agreement why, and who can help. English, like the agreements. */
@Component({
  selector: 'app-agreement-support-contact',
  template: `
    @if (isProfessional()) {
      These agreements are for non-professional customers, and you are registered as a professional one.
    } @else {
      Customer type does not match your current profile.
    }
    If you believe this is an error, please contact call center for more details.
    @if (contacts()) {
      [{{ contacts() }}]
    }
  `,
  host: { lang: 'en', dir: 'ltr' },
  styles: `
    :host {
      display: block;
    }
  `,
})
export class AgreementSupportContactComponent {
  private readonly configService = inject(ConfigService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * Any other declaration, also a missing one, leads to the sentence about the profile that
   * doesn't match.
   */
  protected readonly isProfessional = computed(
    () => this.userEntity.customerDeclaration === CustomerDeclaration.Professional,
  );
  /**
   * Missing entries drop out before joining, so a phone number alone stands without a slash. With
   * neither, the result is empty and the template omits the brackets too.
   */
  protected readonly contacts = computed(() => {
    const { callCenterEmail, callCenterPhone } = this.configService.configObj.customisationConfigs ?? {};
    return [callCenterEmail, callCenterPhone].filter(Boolean).join(' / ');
  });
}
