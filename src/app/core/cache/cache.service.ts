import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, firstValueFrom, from, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { LoggerService } from '../logging/logger.service';
import { CLOCK } from '../platform/browser';
import { SessionEndService } from '../events/session-end.service';
import { CacheCategory } from './cache-category';
import { CacheKeys } from './cache-keys';
import { CacheParameters, CacheRequest } from './cache-request';
import { categorySettings } from './category-settings';
import { DbController } from './db-controller';
import { NetworkDbController, NetworkRequest, SendToWs } from './network-db-controller';

/** Answers that a user's screens have asked for: they show what he holds, orders and looks at. */
const SESSION_CATEGORIES: readonly CacheCategory[] = [
  CacheCategory.Portfolio,
  CacheCategory.CachedRequests,
  CacheCategory.ChartOneMin,
  CacheCategory.ChartFiveMin,
  CacheCategory.ChartFifteenMin,
  CacheCategory.ChartOneHour,
];
/** What a user has chosen or made: on the same device the next one finds his own. */
const USER_CATEGORIES: readonly CacheCategory[] = [
  CacheCategory.ChartLayouts,
  CacheCategory.Layout,
  CacheCategory.NivraUserSettings,
];
const USER_TOKENS: readonly string[] = ['CustomTimeout', 'PartnerLink', 'SelectedSymbol', 'StoreSelectedSymbol'];

export interface CacheReadParameters extends CacheParameters {
  /** A request to serve by the policy of its category; without one the device alone is asked. */
  readonly data?: NetworkRequest;
  /** Only reads the device, whatever `data` says. */
  readonly restrictedCacheMode?: boolean;
}

/** Keeps values on the device between sessions. */
@Injectable({ providedIn: 'root' })
export class CacheService {
  /** Each language has its own entries of the categories that keep answers. */
  activeLanguage = 'EN';

  private readonly clock = inject(CLOCK);
  private readonly loggerService = inject(LoggerService);
  private readonly dbController = inject(DbController);
  private readonly networkDbController = inject(NetworkDbController);
  private readonly userState = UserState.getInstance();
  /** Users of this page life; answers of theirs may also stand here from before the page was loaded. */
  private readonly answerOwners = new Set<string>();

  constructor() {
    inject(SessionEndService).onEnd(() => this.removeAnswers());
    timer(TimeIntervals.ThirtySeconds, TimeIntervals.MilliSecondPerDay)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.keepHouse());
  }

  /** Gives the stored value once, or null when there is no valid one; a storage that can't be read is an error. */
  get<T>(parameters: CacheReadParameters): Observable<T | null> {
    const value = this.read(parameters) as Promise<T | null>;
    value.catch(() => null); // whoever only sends a request doesn't listen; the failure has been logged
    return from(value);
  }

  /** The stored value; null when there is no valid one, also because the storage can't be read, which the log says. */
  find<T>(parameters: Omit<CacheParameters, 'data'>): Promise<T | null> {
    return firstValueFrom(this.get<T>(parameters)).catch(() => null);
  }

  /** Replaces the entry of the same key; false when the device did not take it. */
  async put(parameters: CacheParameters): Promise<boolean> {
    const request = this.createRequest(parameters);
    if (!request) return false;
    try {
      await this.dbController.put(request);
      return true;
    } catch (error) {
      this.loggerService.logWarning(`Storing ${parameters.token} failed`, 'CacheService', error);
      return false;
    }
  }

  async remove(parameters: CacheParameters): Promise<void> {
    const request = this.createRequest(parameters);
    if (request) await this.dbController.remove(request);
  }

  /** Empties the device, apart from what the user made on it. */
  async clearStorage(): Promise<void> {
    await this.dbController.clean();
  }

  /** Answers that stand in for the network's. */
  getCacheResponseStream(): Observable<unknown> {
    return this.networkDbController.cacheResponseStream.asObservable();
  }

  /** To be called once by the connection manager. */
  connectNetwork(sendToWs: SendToWs): void {
    this.networkDbController.connect(sendToWs);
  }

  private async read({ restrictedCacheMode, ...parameters }: CacheReadParameters): Promise<unknown> {
    const request = this.createRequest(parameters);
    if (!request) return null;
    const policyApplies = parameters.data !== undefined && !restrictedCacheMode;
    const entry = await (policyApplies ? this.networkDbController.get(request) : this.dbController.get(request));
    return entry?.value ?? null;
  }

  /** Nothing for reports while nobody is logged in. */
  private createRequest(parameters: CacheParameters): CacheRequest | null {
    const request = new CacheRequest({ lan: this.activeLanguage, ...parameters });
    const owner = this.userState.getDeviceOwner();
    const isReport = request.category === CacheCategory.Portfolio;
    if (!owner) return isReport ? null : request;
    this.answerOwners.add(owner);
    const isOwned = [...SESSION_CATEGORIES, ...USER_CATEGORIES].includes(request.category);
    if (!isOwned && !USER_TOKENS.includes(request.token)) return request;
    return new CacheRequest({ lan: this.activeLanguage, ...parameters, token: `${owner}|${parameters.token}` });
  }

  private async removeAnswers(): Promise<void> {
    const { store } = categorySettings[CacheCategory.Portfolio];
    const owners = [...this.answerOwners];
    this.answerOwners.clear();
    await Promise.all(owners.map(owner => this.dbController.removeByPrefix(store, `${owner}|`)));
  }

  private async keepHouse(): Promise<void> {
    await this.dbController.garbageCollect();
    const token = CacheKeys.lastCacheHousekeepingTime;
    await this.put({ token, category: CacheCategory.HouseKeeping, data: this.clock.now() });
  }
}
