import { Injectable, inject } from '@angular/core';
import { RequestResult } from '@protocol/codes/passwords';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { TradeHelperService } from '../trade-helper/trade-helper.service';

export type PasswordCheck =
  | { readonly kind: 'valid'; readonly hash: string }
  | { readonly kind: 'wrong' }
  /** The customer must choose a new one first. */
  | { readonly kind: 'mustBeReset' }
  /** Nobody has answered, or it can't be asked. */
  | { readonly kind: 'unchecked' };

const CATEGORY = 'TradingPasswordCheck';

/** Has the trading password checked before anything is sent with it: a mistyped one must not cost the request. */
@Injectable({ providedIn: 'root' })
export class TradingPasswordCheck {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly loggerService = inject(LoggerService);
  private readonly tradeHelperService = inject(TradeHelperService);

  /** Hashes the password, unless its hash is known. */
  async check(password: string, knownHash?: string): Promise<PasswordCheck> {
    try {
      const hash = knownHash ?? (await this.commonHelperService.hashPasswordWithWorker(password));
      const validation = await this.tradeHelperService.isValidTradingPassword(hash, password);
      if (!validation) return { kind: 'unchecked' };
      if (validation.validTradePassword) return { kind: 'valid', hash };
      return { kind: validation.passwordStatus === RequestResult.NotAllowed ? 'mustBeReset' : 'wrong' };
    } catch (error) {
      this.loggerService.logError('The trading password can’t be checked', CATEGORY, error);
      return { kind: 'unchecked' };
    }
  }
}
