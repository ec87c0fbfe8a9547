/*
 * Loads the exchanges of a customer's package and keeps them with the currency of their fees.
 * load() sends the inquiry, reads the answer from the shared store and copies it into the offer
 * signal, from which the state is partly derived. Because its fields use inject(), an instance has
 * to be created in an injection context, for example as a component's field.
 */
import { computed, inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { SubscriptionExchange } from '@app/stores/trading/user/customer-fields';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { emptyState, shownState } from '@app/widget-framework/data-state/data-state';

interface PackageOffer {
  readonly packageID: string | undefined;
  readonly packageDescription: string;
  /** Of the fees. */
  readonly currency: string;
  /**
   * Empty both before the first answer and when the package has no exchanges; the inquiry's state
   * tells the two apart.
   */
  readonly exchanges: readonly SubscriptionExchange[];
}

const NO_OFFER: PackageOffer = { packageID: undefined, packageDescription: '', currency: '', exchanges: [] };

/** The markets of the customer's package, with their fees in the currency that was asked for last. */
export class DataPackage {
  private readonly inquiry = new LatestInquiry();
  private readonly preferenceService = inject(PreferenceService);
  private readonly store = inject(TradeUserDataStore);

  readonly offer = signal(NO_OFFER);
  readonly isKnown = computed(() => shownState(this.inquiry.state()) === 'there');
  /**
   * An offer that still holds exchanges shows the inquiry's own state. Without any, the state is
   * passed through emptyState().
   */
  readonly state = computed(() => {
    const state = this.inquiry.state();
    return this.offer().exchanges.length === 0 ? emptyState(state) : state;
  });

  /**
   * The default is evaluated at each call, so a changed currency preference counts from the next
   * load on.
   */
  async load(currency = this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency)): Promise<void> {
    const { clientAccountType = '', institutionNumber = '' } = this.store.userEntity;
    const question = { currency, clientAccountType: String(clientAccountType), institutionNumber };
    // If the inquiry yields nothing, the earlier offer stays, still paired with its own currency.
    if (!(await this.inquiry.ask(TradeRequests.ExchangeSubscriptions, question))) return;
    // The store has just taken this very answer; the next one may be in another currency.
    const { packageDescription = '', packageId: packageID, subscriptionExchangeList: exchanges = [] } = this.store;
    // Sets everything at once, so fees are not shown next to the currency of another request.
    this.offer.set({ packageID, packageDescription, currency, exchanges });
  }
}
