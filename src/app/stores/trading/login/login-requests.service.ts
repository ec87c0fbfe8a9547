import { Injectable, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { TradeService } from '@app/core/trade/trade.service';
import { UserState } from '@auth/user-state';
import { FeatureConfig } from '@app/config/feature-config';
import { DeviceIdentity } from '@app/core/device/device-identity.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LoginParameters } from '@app/core/session/login-parameters';
import { RequestRecord } from '@app/core/trade/request-values';

export interface LoginRequest {
  readonly request: TradeRequests.Authentication | TradeRequests.AuthenticationLegacy | TradeRequests.SSOAuthentication;
  readonly values: RequestRecord;
}

/** Turns what a login is given into the request that asks the trade back end for a session. */
@Injectable({ providedIn: 'root' })
export class LoginRequests {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly deviceIdentity = inject(DeviceIdentity);
  private readonly tradeService = inject(TradeService);
  private readonly userState = UserState.getInstance();

  async create({ userName, password = '', ...partner }: LoginParameters): Promise<LoginRequest> {
    const device = await this.deviceIdentity.load();
    if (userName === undefined) return { request: TradeRequests.SSOAuthentication, values: { ...device, ...partner } };
    const credentials = { ...device, loginName: userName };
    if (this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewHashingPassword)) {
      return { request: TradeRequests.AuthenticationLegacy, values: { ...credentials, loginPassword: password } };
    }
    const loginPassword = await this.commonHelperService.hashPasswordWithWorker(password);
    return { request: TradeRequests.Authentication, values: { ...credentials, loginPassword } };
  }

  /** Goes on with a login that has asked for a code; the answer ends it like any other. */
  confirm({ status, otpId }: AuthenticationResult, pinNumber: string): void {
    const { tradeRestApiEnabled } = this.userState;
    const isSecondFactor = status === AuthStatus.TwoFactorAuthentication && !tradeRestApiEnabled;
    const request = isSecondFactor ? TradeRequests.TwoFactorAuthentication : TradeRequests.ValidateOTP;
    const backend = tradeRestApiEnabled ? TradeBackends.RestAPIPost : TradeBackends.TRS;
    this.tradeService.sendToTrade(request, backend, { otpId, pinNumber });
  }
}
