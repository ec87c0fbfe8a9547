import { Injectable, inject } from '@angular/core';
import { Subject, filter } from 'rxjs';
import { RequestResult } from '@protocol/codes/passwords';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { TradeError, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';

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
  /** Emits when the password that was given for the session, or is stored on the phone, doesn't hold any more. */
  readonly expired = new Subject<void>();

  private readonly biometricService = inject(DeviceBiometricService);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly loggerService = inject(LoggerService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  constructor() {
    const errors = inject(TradeStreamingResponseHandler).getTradeErrorResponseStream();
    errors.pipe(filter(isPasswordRefusal)).subscribe(() => {
      this.expire();
    });
  }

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

  /** Lets the password be asked for again, also from a customer who gives it once a session. */
  expire(): void {
    this.tradeUserDataStore.userEntity.tradingPasswordValidated = false;
    this.tradeUserDataStore.isTradePwSavedForSession = false;
    void this.biometricService.deleteLocalStoragekey('tradingPw');
    this.expired.next();
  }
}

/** Something was sent with a password that had been checked before. What is only typed wrong says nothing about it. */
function isPasswordRefusal({ errorCode, messageGroup }: TradeError): boolean {
  return (
    errorCode === Number(TradeErrorCodes.InvalidTradingPassword) &&
    messageGroup !== Number(TradeMetaGroups.Authentication)
  );
}
