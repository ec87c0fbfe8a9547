/*
 * Knows which exchanges the customer has signed for, and leads him through the forms that are
 * still needed. A call to sign first plans the steps from the store's agreements and the requested
 * levels. Without steps it ends at once; a customer who isn't declared non-professional gets a
 * notice instead of forms; everybody else gets the dialog, whose result is handed back.
 */
import { Injectable, computed, inject } from '@angular/core';
import { CustomerDeclaration, ExchangeAgreementStatus } from '@protocol/codes/accounts';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { RequestedLevels } from '@app/stores/trading/user/requested-levels.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { AgreementNeed, planAgreements } from './agreement-steps';
import { AgreementSupportContactComponent } from './agreement-support-contact.component';
import { ExchangeAgreementContainerComponent } from './exchange-agreement-container.component';
import { AgreementResult } from './exchange-agreement-form-base';

const { NotSigned, Signed } = ExchangeAgreementStatus;

/** What the customer has signed for the prices of exchanges, and the way to sign more. */
@Injectable({ providedIn: 'root' })
export class ExchangeAgreements {
  private readonly dialog = inject(DialogRenderService);
  private readonly requestedLevels = inject(RequestedLevels);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly texts = injectTexts();

  /**
   * A set of exchange codes, derived again when the signals read here change, so that isSigned
   * needs no search of the list.
   */
  private readonly signed = computed(() => {
    const agreements = this.tradeUserDataStore.exgListWithAgreementSignStatus;
    const signed = agreements.filter(({ status }) => status === Number(Signed));
    return new Set(signed.map(({ exchange }) => exchange));
  });

  isSigned(exchange: string): boolean {
    return this.signed().has(exchange);
  }

  /** Opens the forms that are still needed, and tells which exchanges have a signature then. */
  async sign(needs: readonly AgreementNeed[]): Promise<AgreementResult> {
    const steps = planAgreements(needs, {
      // An exchange that is neither offered with a required agreement nor listed as not signed
      // needs no form, even though it has no signature.
      isUnsigned: exchange => this.isWanted(exchange) && !this.isSigned(exchange),
      isDelayed: exchange => this.requestedLevels.levelOf(exchange) <= PriceSubscriptionLevels.Delayed,
    });
    // Nothing to sign counts as agreement. The list stays empty because it names only what was
    // signed during this call.
    if (steps.length === 0) return { agreed: true, signed: [], hasFailed: false };
    const declined = { agreed: false, signed: [], hasFailed: false };
    // Asked after the planning, so a customer who needs no form never sees the notice.
    if (this.tradeUserDataStore.userEntity.customerDeclaration !== CustomerDeclaration.NonProfessional) {
      const notice = { title: this.texts.EXCHANGE_AGREEMENT, component: AgreementSupportContactComponent };
      await this.dialog.open('dialogBox', notice).result;
      // The failure flag sets this case apart from a customer who has simply declined.
      return { ...declined, hasFailed: true };
    }
    const options = { mustAnswer: true };
    const window = this.dialog.open<AgreementResult>(
      ExchangeAgreementContainerComponent,
      { steps },
      'agreement',
      options,
    );
    // A dialog that ends without a result counts as declined.
    return (await window.result) ?? declined;
  }

  /** The customer's package has an agreement of that exchange, or his login misses it. */
  private isWanted(code: string): boolean {
    // Without a list of offers, only an agreement with the status NotSigned makes an exchange
    // wanted.
    const { exgListWithAgreementSignStatus: agreements, subscriptionExchangeList = [] } = this.tradeUserDataStore;
    return (
      subscriptionExchangeList.some(offer => offer.exchange === code && offer.agreementRequiredRealTime) ||
      agreements.some(({ exchange, status }) => exchange === code && status === Number(NotSigned))
    );
  }
}
