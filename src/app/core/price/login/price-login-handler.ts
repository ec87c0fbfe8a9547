import { inject } from '@angular/core';
import { Observable, filter, map, of, take } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { parseRecord } from '@protocol/json';
import { readHead } from '@protocol/price/answer';
import { PriceAuthFields, PriceLogin, PriceLoginAnswer, writePriceLogin } from '@protocol/price/login';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { UserState } from '@auth/user-state';
import { ClientDeviceInfo } from '../../device/client-device-info';
import { DeviceInformationService } from '../../device/device-information.service';
import { AuthStatus, AuthenticationResult } from '../../session/auth-status';
import { BaseAuthHandlerService } from '../../session/base-auth-handler.service';

const ACCEPTED = 1;

/** Logs the user in on a socket of the price back end, with the token that the trade login gave. */
export abstract class PriceLoginHandler extends BaseAuthHandlerService {
  protected abstract readonly channel: Channels.Price | Channels.PriceMeta;
  /** Tells the server which of its two sockets this is. */
  protected abstract readonly connectingType: string;
  protected readonly userState = UserState.getInstance();
  private readonly deviceInformationService = inject(DeviceInformationService);

  authenticateConnection(): Observable<AuthenticationResult> {
    if (this.dataService.isReady(this.channel)) return of(this.succeeded());
    return new Observable(subscriber => {
      const answer = this.loginAnswers()
        .pipe(
          take(1),
          map(received => this.finish(received)),
        )
        .subscribe(subscriber);
      this.dataService.sendToWs({ channel: this.channel, data: writePriceLogin(this.createLogin()) }, true);
      return answer;
    });
  }

  protected abstract formerSession(): string;

  /** Takes up what an accepted login says; `isBack` when the line had only been lost. */
  protected abstract accept(answer: PriceLoginAnswer, isBack: boolean): void;

  protected createLogin(): PriceLogin {
    const { institutionId, tradeDetails } = this.userState;
    const device = ClientDeviceInfo.getInstance();
    return {
      [PriceAuthFields.SSO]: '1',
      [PriceAuthFields.UserId]: tradeDetails.userId,
      [PriceAuthFields.UserSession]: this.formerSession() || undefined,
      [PriceAuthFields.PushNotifDeviceToken]: this.deviceInformationService.deviceData.pushToken || undefined,
      [PriceAuthFields.ClientApp]: device.deviceVersionWithWrapperInfo,
      [PriceAuthFields.ClientApplicationType]: String(device.channel),
      [PriceAuthFields.UserInstId]: tradeDetails.institutionId ?? institutionId,
      [PriceAuthFields.ConnectingType]: this.connectingType,
      [PriceAuthFields.SSOToken]: tradeDetails['priceSessionToken'] as string | undefined,
      [PriceAuthFields.AuthRequestVersion]: '1',
    };
  }

  private loginAnswers(): Observable<PriceLoginAnswer> {
    return this.dataService.getResponseSteam().pipe(
      filter(({ channel }) => channel === this.channel),
      map(({ data }) => readLoginAnswer(data)),
      filter(answer => answer !== null),
    );
  }

  private finish(answer: PriceLoginAnswer): AuthenticationResult {
    if (answer.STS !== ACCEPTED) {
      const { channel } = this;
      this.loggerService.logError(`Login refused on channel ${channel}: ${answer.RSN ?? ''}`, 'PriceLoginHandler');
      return { authenticated: false, reason: answer.RSN ?? '', status: AuthStatus.ServerError, channel };
    }
    const isBack = !!this.dataService.connection(this.channel)?.isLoggedIn;
    this.dataService.confirmLogin(this.channel);
    this.accept(answer, isBack);
    return this.succeeded();
  }

  private succeeded(): AuthenticationResult {
    return { authenticated: true, reason: '', status: AuthStatus.Success, channel: this.channel };
  }
}

/** Null for any other message: a pulse may arrive first. */
function readLoginAnswer(text: string): PriceLoginAnswer | null {
  const message = readHead(parseRecord(text) ?? {});
  return message['MT'] === PriceMessageTypes.Login ? (message as unknown as PriceLoginAnswer) : null;
}
