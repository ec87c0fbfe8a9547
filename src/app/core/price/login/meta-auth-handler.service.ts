import { Injectable, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { PriceAuthFields, PriceLogin, PriceLoginAnswer, priceConnectingType } from '@protocol/price/login';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { preferenceNodes } from '@protocol/services/search-services';
import { markInitialPreferences } from '../initial-preferences';
import { StreamingUtilService } from '../streaming-util.service';
import { ExchangeStoreAccess } from './exchange-store-access';
import { PriceEntitlements } from './price-entitlements';
import { PriceLoginHandler } from './price-login-handler';

/** The server sends this node with every login, whether it is newer or not. */
const ALWAYS_SENT = 'MOB';

/** Logs in on the socket of the reference data; its answer also brings the user's exchanges and preferences. */
@Injectable({ providedIn: 'root' })
export class MetaAuthHandlerService extends PriceLoginHandler {
  protected readonly channel = Channels.PriceMeta;
  protected readonly connectingType = priceConnectingType.PriceMeta;

  private readonly exchangeStore = inject(ExchangeStoreAccess);
  private readonly priceEntitlements = inject(PriceEntitlements);
  private readonly restResponses = inject(StreamingUtilService).getRestResponseStream();

  protected override createLogin(): PriceLogin {
    const versions = this.userState.newProfileServiceEnabled ? undefined : this.preferencesService.getVersionArray();
    return { ...super.createLogin(), [PriceAuthFields.UserProfileVersion]: versions };
  }

  protected formerSession(): string {
    return this.userState.metaSession;
  }

  protected accept(answer: PriceLoginAnswer, isBack: boolean): void {
    this.userState.metaSession = answer['22'] ?? '';
    this.userState.isMetaAuthenticated = true;
    if (!this.userState.newProfileServiceEnabled) this.passPreferencesOn(answer, isBack);
    this.userState.setPriceMasterDataValues(answer, this.exchangeStore);
    if (!isBack || this.priceEntitlements.areAwaited) this.priceEntitlements.request();
  }

  /** After a lost line the copy on this side is the newer one, unless the server names a node as newer. */
  private passPreferencesOn(answer: PriceLoginAnswer, isBack: boolean): void {
    const names = preferenceNodes.filter(name => answer[name] && !(isBack && name === ALWAYS_SENT));
    if (isBack && names.length === 0) return;
    const nodes = Object.fromEntries(names.map(name => [name, answer[name]]));
    this.restResponses.next({ data: markInitialPreferences({ MT: PriceMessageTypes.SavePreferences, ...nodes }) });
  }
}
