import { Injectable, inject } from '@angular/core';
import { ActivatedRouteSnapshot } from '@angular/router';
import { PasswordPolicyScope } from '@protocol/codes/passwords';
import { TradeRequests } from '@protocol/trade/requests';
import { FeatureConfig } from '@app/config/feature-config';
import { TradeBackends } from '@app/constants/connections';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { TradeService } from '@app/core/trade/trade.service';

const scopes: Readonly<Record<LoginKind, PasswordPolicyScope>> = {
  [LoginKind.Login]: PasswordPolicyScope.LoginOnly,
  [LoginKind.Trade]: PasswordPolicyScope.TradeOnly,
  [LoginKind.LoginAndTrade]: PasswordPolicyScope.All,
};

/** Asks what new passwords must be like. The page opens at once; the store has the rules when they are here. */
@Injectable({ providedIn: 'root' })
export class PasswordPolicyResolver {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly tradeService = inject(TradeService);

  resolve({ data }: Pick<ActivatedRouteSnapshot, 'data'>): void {
    this.ask(data['mode'] as LoginKind);
  }

  ask(mode: LoginKind): void {
    if (this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewPasswordPolicy)) {
      this.tradeService.sendToTrade(TradeRequests.PasswordPolicyLegacy, TradeBackends.TRS, PasswordPolicyScope.All);
    } else this.tradeService.sendToTrade(TradeRequests.PasswordPolicy, TradeBackends.TRS, scopes[mode]);
  }
}
