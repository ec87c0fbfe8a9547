import { Injectable, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { FeatureConfig } from '@app/config/feature-config';
import { TradeBackends } from '@app/constants/connections';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';

export interface NewPasswords {
  readonly currPassword: string;
  readonly newPassword: string;
  readonly currTradingPassword: string;
  readonly newTradingPassword: string;
}

/** Sends new passwords, and forgets the old ones wherever the device keeps them. */
@Injectable({ providedIn: 'root' })
export class PasswordChange {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly rememberedCredentials = inject(RememberedCredentials);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  async send(mode: LoginKind, passwords: NewPasswords, institutionId: string): Promise<void> {
    const { currPassword, newPassword, currTradingPassword, newTradingPassword } = passwords;
    const typed = [currPassword, newPassword, currTradingPassword, newTradingPassword] as const;
    const { ChangePassword, ChangePasswordLegacy } = TradeRequests;
    if (this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewHashingPassword)) {
      this.tradeService.sendToTrade(ChangePasswordLegacy, TradeBackends.TRS, mode, ...typed, institutionId);
      return;
    }
    const [oldLoginPwdHash, newLoginPwdHash, oldTradingPwdHash, newTradingPwdHash] = await Promise.all(
      typed.map(password => this.hash(password)),
    );
    const hashes = { oldLoginPwdHash, newLoginPwdHash, oldTradingPwdHash, newTradingPwdHash };
    this.tradeService.sendToTrade(
      ChangePassword,
      TradeBackends.TRS,
      mode,
      currPassword,
      currTradingPassword,
      institutionId,
      hashes,
    );
  }

  /** To be called when the server has taken the change. */
  async settle(mode: LoginKind, { newPassword, newTradingPassword }: NewPasswords): Promise<void> {
    const forgotten: Promise<void>[] = [];
    if (mode !== LoginKind.Trade) {
      this.tradeUserDataStore.loginPassword = newPassword;
      forgotten.push(this.rememberedCredentials.remove(), ...this.forget('user', 'biometricPrefSelected'));
    }
    if (mode !== LoginKind.Login) {
      this.tradeUserDataStore.tradePassword = newTradingPassword;
      forgotten.push(...this.forget('tradingPw', 'biometricTradingPwPrefSelected'));
    }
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
