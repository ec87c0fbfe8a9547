import { Injectable, computed, inject } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { MenuItem } from '@app/config/views/menu-item';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { InvestmentKind } from '@app/constants/investment-store';
import { ConfigService } from '@app/core/configuration/config.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { kindVisibility } from '../rules/store-offer';
import { pagesOfKinds, storePagesFor } from '../rules/store-pages';
import { TradeUserDataStore } from '../user/trade-user-data-store';

const allPages: ReadonlySet<ViewId> = new Set([
  WidgetTypes.Store,
  ...storePagesFor(new Set(Object.values(InvestmentKind))),
]);

/** What menus and tabs offer of the investment store. Its addresses open for everybody, and tell who may use it. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly configService = inject(ConfigService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly instConfigService = inject(InstConfigService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /** The customer has activated the store. */
  readonly isActivated = computed(() => this.entitlementService.hasEntitlement(Entitlements.STORE));
  /** The kinds of products that his institution sells. */
  readonly kinds = computed((): ReadonlySet<InvestmentKind> => {
    const offer = {
      kinds: this.configService.configObj.storeConfig ?? [],
      assetClasses: this.userEntity.institutionalData.assetClassList ?? [],
    };
    return new Set(Object.values(InvestmentKind).filter(kind => kindVisibility(offer, kind) > 0));
  });
  /** In the order of the store's tabs. */
  readonly pages = computed(() => storePagesFor(this.kinds()));

  /** Of views that don't belong to the store it says nothing. */
  isOffered(view: ViewId): boolean {
    if (!allPages.has(view)) return true;
    return this.isActivated() && (view === WidgetTypes.Store || this.pages().includes(view));
  }

  /** The institution counts the kind of products on this page as new. */
  isNew(view: ViewId): boolean {
    const newKinds = this.instConfigService.getInstConfigurations(InstConfigKey.StoreNewFeatureList);
    const kind = pagesOfKinds.find(([, page]) => page === view)?.[0];
    return kind !== undefined && Array.isArray(newKinds) && newKinds.includes(kind);
  }

  /** The entry with the mark of new ones, if it deserves that. */
  marked<Item extends MenuItem>(item: Item): Item {
    return this.isNew(item.id) ? { ...item, enabledNewChip: true } : item;
  }
}
