import { Injectable, inject } from '@angular/core';
import { Subscription, interval } from 'rxjs';
import { Channels, Protocols, ResponseStatus } from '@protocol/codes/connections';
import { RovoBuildFlavours, RovoInternalChannels, RovoRequestTypes } from '@protocol/services/advisory';
import { AdvisoryAnswer } from '@protocol/services/advisory-answers';
import { advisoryMessages, advisoryPath, writeAdvisoryRequest } from '@protocol/services/advisory-messages';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { DeviceInformationService } from '../device/device-information.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { AuthService } from '../session/auth.service';
import { SessionEndService } from '../events/session-end.service';
import { NivraRestResponseHandlerService } from './nivra-rest-response-handler.service';
import { RovoRestRequestHandlerService } from './rovo-rest-request-handler.service';

const CATEGORY = 'RovoService';

export interface RovoRequestDescriptor {
  /** Follows the address of the advisory back end. */
  readonly URL_PATH: string;
}

/** One message serves both lists. */
const listKinds: Readonly<Partial<Record<RovoRequestTypes, { readonly isVirtual: number }>>> = {
  [RovoRequestTypes.RealPortfolioList]: { isVirtual: 0 },
  [RovoRequestTypes.VirtualPortfolioList]: { isVirtual: 1 },
};

/** Asks the back end that manages portfolios for its customers. */
@Injectable({ providedIn: 'root' })
export class RovoService {
  private readonly authService = inject(AuthService);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly rovoRestRequestHandler = inject(RovoRestRequestHandlerService);
  private readonly rovoRestResponseHandler = inject(NivraRestResponseHandlerService);
  private readonly userState = UserState.getInstance();
  private pulse = Subscription.EMPTY;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.pulse.unsubscribe();
    });
  }

  /** The kind of client that the advisory back end takes us for. */
  get internalChannel(): RovoInternalChannels {
    if (this.userState.buildFlavour !== String(RovoBuildFlavours.ROVO)) return RovoInternalChannels.RmTerminal;
    return this.deviceInformationService.isMobileDevice ? RovoInternalChannels.Mobile : RovoInternalChannels.Web;
  }

  /** Nothing when there is no answer, or none that can be read. */
  async sendToRovo<Type extends RovoRequestTypes>(
    type: Type,
    data?: object,
    patienceMs?: number,
  ): Promise<AdvisoryAnswer<Type> | undefined> {
    const message = advisoryMessages[type];
    if (!message) {
      this.loggerService.logError(`The advisory back end does not serve ${RovoRequestTypes[type]}`, CATEGORY);
      return undefined;
    }
    const body = writeAdvisoryRequest(message, this.internalChannel, { ...data, ...listKinds[type] });
    const answer = await this.sendToRovoRestRequest({ URL_PATH: advisoryPath(message) }, body, patienceMs);
    // The session there begins with the customer, and needs a pulse from then on.
    if (type === RovoRequestTypes.CustomerCreation && isGood(answer)) this.generatePulseRequest();
    this.checkResponseStatus(answer?.header.responseStatus);
    return answer as AdvisoryAnswer<Type> | undefined;
  }

  async sendToRovoRestRequest(
    { URL_PATH }: RovoRequestDescriptor,
    body: string,
    patienceMs?: number,
  ): Promise<AdvisoryAnswer | undefined> {
    const address = await this.configService.getConnectionUrlString(
      Channels.RovoBE,
      Protocols.Http,
      'connectionConfig',
      'rovoBE',
    );
    if (!address) return undefined;
    const headers = this.rovoRestRequestHandler.generateRovoQueryHeaders();
    try {
      const request = { url: address + URL_PATH, method: 'POST', headers, body, patienceMs };
      return this.rovoRestResponseHandler.generateRovoResponse(await this.dataService.sendAjaxRequest(request, false));
    } catch (error) {
      this.loggerService.logError(`The advisory back end did not answer ${URL_PATH}`, CATEGORY, error);
      return undefined;
    }
  }

  /** Keeps the session alive until it ends. */
  generatePulseRequest(): void {
    this.pulse.unsubscribe();
    this.pulse = interval(TimeIntervals.OneMinute).subscribe(() => void this.sendToRovo(RovoRequestTypes.SendPulse));
  }

  /** A session that is no longer valid ends here too. No status says nothing. */
  checkResponseStatus(status: ResponseStatus | undefined): void {
    if (status !== ResponseStatus.Invalid) return;
    this.pulse.unsubscribe();
    this.authService.responseStatus = status;
    void this.authService.logOut(this.texts.SESSION_TIMEOUT_MSG);
  }
}

function isGood(answer: AdvisoryAnswer | undefined): boolean {
  return answer?.header.responseStatus === ResponseStatus.Success;
}
