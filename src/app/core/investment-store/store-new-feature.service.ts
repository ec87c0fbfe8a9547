import { Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { InvestmentKind } from '@app/constants/investment-store';
import { UserState } from '@auth/user-state';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { InstConfigService } from '../entitlements/inst-config.service';
import { CLOCK } from '../platform/browser';

/** How far the campaign for new kinds of products has come with a user. */
interface CampaignState {
  readonly tradedKinds: readonly InvestmentKind[];
  /** Milliseconds since the epoch. */
  readonly nextReminderTime: number;
}

const NOT_BEGUN: CampaignState = { tradedKinds: [], nextReminderTime: 0 };
const DEFAULT_REMINDER_WEEKS = 2;

/** Remembers on the device whom the store still has to tell of its new kinds of products, and when. */
@Injectable({ providedIn: 'root' })
export class StoreNewFeatureService {
  private readonly cacheService = inject(CacheService);
  private readonly clock = inject(CLOCK);
  private readonly instConfigService = inject(InstConfigService);
  private readonly userState = UserState.getInstance();

  /** To be called after each order of such a kind: whoever has bought needs no campaign. */
  async onUserTradeNewAssestClass(kind: InvestmentKind): Promise<void> {
    const state = await this.load();
    if (!state.tradedKinds.includes(kind)) await this.save({ ...state, tradedKinds: [...state.tradedKinds, kind] });
  }

  async remindLater(): Promise<void> {
    const weeks = Number(this.instConfigService.getInstConfigurations(InstConfigKey.StoreNewFeatureReminderTime));
    const delayMs = (weeks || DEFAULT_REMINDER_WEEKS) * TimeIntervals.MiliSecondsPerWeek;
    await this.save({ ...(await this.load()), nextReminderTime: this.clock.now() + delayMs });
  }

  /** The institution counts the kind as new, and the user has neither traded it nor put the campaign off. */
  async isCampaignDue(kind: InvestmentKind): Promise<boolean> {
    const newKinds = this.instConfigService.getInstConfigurations(InstConfigKey.StoreNewFeatureList);
    if (!Array.isArray(newKinds) || !newKinds.includes(kind)) return false;
    const { tradedKinds, nextReminderTime } = await this.load();
    return !tradedKinds.includes(kind) && this.clock.now() >= nextReminderTime;
  }

  /** He has read of it before, and put it off. */
  async isReminder(): Promise<boolean> {
    return (await this.load()).nextReminderTime > 0;
  }

  private async load(): Promise<CampaignState> {
    const state = await this.cacheService.find<CampaignState>(this.entry());
    return state ?? NOT_BEGUN;
  }

  private async save(data: CampaignState): Promise<void> {
    await this.cacheService.put({ ...this.entry(), data });
  }

  private entry() {
    const { userId = '' } = this.userState.getTradeDetails();
    return { token: `storeNewFeature|${userId}`, category: CacheCategory.Persistant };
  }
}
