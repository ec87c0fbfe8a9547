import { Injectable, inject } from '@angular/core';
import { Observable, defer, map, switchMap, tap } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { LoggerService } from '../logging/logger.service';
import { IdleWatch } from './idle-watch.service';

const CATEGORY = 'AuthService';
const CUSTOM_TIMEOUT = { token: 'CustomTimeout', category: CacheCategory.Default };

/** Knows how long a user may leave the page alone, and tells when that time has passed. */
@Injectable({ providedIn: 'root' })
export class IdleLogout {
  private readonly cacheService = inject(CacheService);
  private readonly idleWatch = inject(IdleWatch);
  private readonly loggerService = inject(LoggerService);
  private readonly userState = UserState.getInstance();

  /** Emits once, with the idle time in milliseconds. */
  whenIdle(): Observable<number> {
    return defer(() => this.findIdleTime()).pipe(
      switchMap(idleMs => this.idleWatch.whenIdle(idleMs).pipe(map(() => idleMs))),
      tap({
        error: error => {
          this.loggerService.logError('Idle timeout will not work due to Error!!', CATEGORY, error);
        },
        complete: () => {
          this.loggerService.logDebug('Idle timeout complete!!', CATEGORY);
        },
      }),
    );
  }

  /** 0 leaves it to the back end. It holds from the next watch on. */
  async choose(idleMs: number): Promise<void> {
    await this.cacheService.put({ ...CUSTOM_TIMEOUT, data: idleMs });
  }

  /** The user's own choice on this device wins over what the back end grants. */
  private async findIdleTime(): Promise<number> {
    const chosen = Number(await this.cacheService.find<number>(CUSTOM_TIMEOUT));
    const customIdleMs = chosen > 0 ? chosen : 0;
    this.userState.customIdleTimeout = customIdleMs;
    if (customIdleMs) return customIdleMs;
    await this.cacheService.put({ ...CUSTOM_TIMEOUT, data: 0 });
    return this.userState.sessionIdleTimeout || TimeIntervals.idleTimeOut;
  }
}
