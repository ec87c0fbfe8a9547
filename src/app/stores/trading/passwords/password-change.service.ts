import { Injectable, inject } from '@angular/core';
import { Subject, filter, firstValueFrom, from, map, merge, race, switchMap, takeUntil, timer } from 'rxjs';
import { RequestResult } from '@protocol/codes/passwords';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { FeatureConfig } from '@app/config/feature-config';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';
import { AuthService } from '@app/core/session/auth.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '../user/trade-user-data-store';

export interface NewPasswords {
  readonly currPassword: string;
  readonly newPassword: string;
  readonly currTradingPassword: string;
  readonly newTradingPassword: string;
}

export type PasswordChangeAnswer =
  | { readonly kind: 'changed' }
  /** The server may say why. */
  | { readonly kind: 'refused'; readonly reason: string | undefined };

export type PasswordChangeOutcome =
  | PasswordChangeAnswer
  /** Nobody has answered in time: the password may have changed or not. */
  | { readonly kind: 'unknown'; readonly late: Promise<PasswordChangeAnswer | undefined> };

/** Sends new passwords, and forgets the old ones wherever the device keeps them. */
@Injectable({ providedIn: 'root' })
export class PasswordChange {
  private readonly authService = inject(AuthService);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly rememberedCredentials = inject(RememberedCredentials);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private readonly newer = new Subject<void>();

  /** Resolves after 30 seconds at the latest; with nothing when the session has ended. */
  async change(
    mode: LoginKind,
    passwords: NewPasswords,
    institutionId: string,
  ): Promise<PasswordChangeOutcome | undefined> {
    const clientRequestId = crypto.randomUUID();
    const late = this.answerTo(clientRequestId, mode, passwords);
    await this.send(mode, passwords, institutionId, clientRequestId);
    const silence = timer(TimeIntervals.ThirtySeconds).pipe(
      map(() => {
        void this.forgetStored(mode); // used again and again, an old one would lock the customer out
        return { kind: 'unknown', late } as const;
      }),
    );
    return firstValueFrom(race(from(late), silence));
  }

  /** An answer that comes late, or after the customer has left the page, still says which password counts. */
  private answerTo(
    clientRequestId: string,
    mode: LoginKind,
    passwords: NewPasswords,
  ): Promise<PasswordChangeAnswer | undefined> {
    this.newer.next();
    const answers = this.responseHandler.getTradeResponseStream().pipe(
      filter(response => isResponse(response, TradeMetaGroups.Authentication, TradeAuthResponseTypes.ChangePassword)),
      filter(({ header }) => (header.clientRequestId ?? clientRequestId) === clientRequestId),
      switchMap(response => this.read(response, mode, passwords)),
      takeUntil(merge(this.newer, this.sessionEndService.ended)),
    );
    return firstValueFrom(answers, { defaultValue: undefined });
  }

  private async read(
    { header, data }: TradeResponse,
    mode: LoginKind,
    passwords: NewPasswords,
  ): Promise<PasswordChangeAnswer> {
    const { changePasswordStatus, changePasswordMessage } = data;
    if (changePasswordStatus === RequestResult.Success) {
      await this.settle(mode, passwords);
      return { kind: 'changed' };
    }
    const reasons = [changePasswordMessage, header.rejectReason];
    return { kind: 'refused', reason: reasons.find((text): text is string => typeof text === 'string' && text !== '') };
  }

  private async send(
    mode: LoginKind,
    passwords: NewPasswords,
    institutionId: string,
    clientRequestId: string,
  ): Promise<void> {
    const { currPassword, newPassword, currTradingPassword, newTradingPassword } = passwords;
    const typed = [currPassword, newPassword, currTradingPassword, newTradingPassword] as const;
    const request = { changePasswordMode: mode, institutionId, clientRequestId };
    if (this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewHashingPassword)) {
      const [oldLoginPassword, newLoginPassword, oldTradingPassword, newTradingPassword] = typed;
      const plain = { oldLoginPassword, newLoginPassword, oldTradingPassword, newTradingPassword };
      this.tradeService.sendToTrade(TradeRequests.ChangePasswordLegacy, TradeBackends.TRS, { ...request, ...plain });
      return;
    }
    const [oldLoginPwdHash, newLoginPwdHash, oldTradingPwdHash, newTradingPwdHash] = await Promise.all(
      typed.map(password => this.hash(password)),
    );
    const hashes = { oldLoginPwdHash, newLoginPwdHash, oldTradingPwdHash, newTradingPwdHash };
    this.tradeService.sendToTrade(TradeRequests.ChangePassword, TradeBackends.TRS, { ...request, ...hashes });
  }

  private async settle(mode: LoginKind, { newPassword, newTradingPassword }: NewPasswords): Promise<void> {
    if (mode !== LoginKind.Trade) {
      this.tradeUserDataStore.loginPassword = newPassword;
      this.authService.takeNewPassword(newPassword);
    }
    if (mode !== LoginKind.Login) this.tradeUserDataStore.tradePassword = newTradingPassword;
    await this.forgetStored(mode);
  }

  private async forgetStored(mode: LoginKind): Promise<void> {
    const forgotten: Promise<void>[] = [];
    if (mode !== LoginKind.Trade) {
      forgotten.push(this.rememberedCredentials.remove(), ...this.forget('user', 'biometricPrefSelected'));
    }
    if (mode !== LoginKind.Login) forgotten.push(...this.forget('tradingPw', 'biometricTradingPwPrefSelected'));
    await Promise.allSettled(forgotten);
  }

  /** A password that does not change travels as the empty text, which is no fault to be logged. */
  private hash(password: string): Promise<string> {
    return password ? this.commonHelperService.hashPasswordWithWorker(password) : Promise.resolve('');
  }

  private forget(...names: readonly string[]): Promise<void>[] {
    return names.map(name => this.nativeShellService.deleteLocalStoragekey(name));
  }
}
