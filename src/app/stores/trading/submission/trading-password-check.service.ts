import { Injectable, inject } from '@angular/core';
import { firstValueFrom, from, map, race, takeUntil, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { TradeHelperService } from '../trade-helper/trade-helper.service';

export type PasswordCheck =
  | { readonly kind: 'valid'; readonly hash: string }
  | { readonly kind: 'wrong' }
  /** Nobody has answered, or it can't be asked. */
  | { readonly kind: 'unchecked' };

const CATEGORY = 'TradingPasswordCheck';

/** Has the trading password checked before an order is sent with it: a mistyped one must not cost the order. */
@Injectable({ providedIn: 'root' })
export class TradingPasswordCheck {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly loggerService = inject(LoggerService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeHelperService = inject(TradeHelperService);

  async check(password: string): Promise<PasswordCheck> {
    try {
      return await this.ask(password, await this.commonHelperService.hashPasswordWithWorker(password));
    } catch (error) {
      this.loggerService.logError('The trading password can’t be checked', CATEGORY, error);
      return UNCHECKED;
    }
  }

  private ask(password: string, hash: string): Promise<PasswordCheck> {
    const verdict = from(this.tradeHelperService.isValidTradingPassword(hash, password)).pipe(
      map(({ validTradePassword }): PasswordCheck =>
        validTradePassword ? { kind: 'valid', hash } : { kind: 'wrong' },
      ),
    );
    const patience = timer(TimeIntervals.OrderStatusUpdateWaitPeriod).pipe(map((): PasswordCheck => UNCHECKED));
    const answer = race(verdict, patience).pipe(takeUntil(this.sessionEndService.ended));
    return firstValueFrom(answer, { defaultValue: UNCHECKED });
  }
}

const UNCHECKED: PasswordCheck = { kind: 'unchecked' };
