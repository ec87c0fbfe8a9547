/*
 * Posts the data of a partner session to the redirector and turns the answer into an address, a
 * reason for the user, or null. The integration type is checked before anything is sent; then the
 * request is made and its answer judged. An error thrown in either of these two steps is caught in
 * one place, logged and turned into null, so the logout can go on without a way back.
 */
import { Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { GroupBankLoginMode, RedirectAnswer, RedirectRequest } from '@protocol/services/redirector';
import { ConfigService } from '../configuration/config.service';
import { DeviceInformationService } from '../device/device-information.service';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { FETCH } from '../platform/browser';
import { safeAddress } from './addresses';

const CATEGORY = 'SsoRedirector';

export interface PartnerSession {
  readonly civilID: string | null;
  readonly clientLang: string | null;
  readonly selectedTheme: string | null;
  readonly integrationType: string | null;
}

/** Where the user goes after the logout, or the reason why he can't be led back; null: a plain logout. */
export type WayBack = { readonly status: 1; readonly url: string } | { readonly status: 0; readonly reason: string };

/** Asks the redirector of a partner bank where its user goes after logging out. */
@Injectable({ providedIn: 'root' })
export class SsoRedirector {
  private readonly configService = inject(ConfigService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly fetch = inject(FETCH);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly userState = UserState.getInstance();

  async findWayBack({ civilID, clientLang, selectedTheme, integrationType }: PartnerSession): Promise<WayBack | null> {
    // Looks among the enum's own entries, so a null or an inherited name such as `toString` finds
    // nothing. The value of the entry is sent as the header, not its name.
    const header = Object.entries(GroupBankLoginMode).find(([name]) => name === integrationType)?.[1];
    if (!header) {
      const message = `Relevant redirection integration type is not declared for ${this.userState.integrationType}`;
      this.loggerService.logError(message, CATEGORY);
      return null;
    }
    // The redirector gets strings even for what the session lacks, and the theme in lower case:
    // `Dark` goes out as `dark`.
    const body = { civilID: civilID ?? '', lang: clientLang ?? '', theme: selectedTheme?.toLowerCase() ?? '' };
    try {
      // The `await` has to stand inside the `try`: a rejected request or an expired time limit
      // then ends in the `catch` below.
      return this.readAnswer(await this.ask(header, body));
    } catch (error) {
      this.loggerService.logError(`Error occurred while redirection ${String(error)}`, CATEGORY);
      return null;
    }
  }

  /** The partner gets 5 seconds: nobody may stay logged in because of him. */
  private async ask(integrationType: string, body: RedirectRequest): Promise<RedirectAnswer> {
    // A missing base address is treated like a failed request: it is logged and the result is
    // null.
    const base = await this.configService.getStringConfigVal('utilityService', 'ssoRedirector');
    if (!base) throw new Error('There is no redirector');
    // Slashes at the end of the base are cut first, so `/sso//` becomes `/sso/redirect`. The time
    // limit covers the reading of the body as well as the wait for the response.
    const response = await this.fetch(`${base.replace(/\/+$/, '')}/redirect`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', integrationType },
      body: JSON.stringify(body),
      signal: AbortSignal.timeout(TimeIntervals.FiveSeconds),
    });
    // The body is read before the status is judged, because a refusal may come with an error
    // status. A 500 with `{ status: 'fail' }` is returned and leads to a reason for the user; a
    // 500 with only a url throws.
    const answer = (await response.json()) as RedirectAnswer | null;
    if (answer && (response.ok || hasFailed(answer))) return answer;
    throw new Error(`HTTP ${response.status}`);
  }

  private readAnswer(answer: RedirectAnswer): WayBack | null {
    if (hasFailed(answer)) {
      this.loggerService.logError(`Error occurred while redirection ${answer.status}`, CATEGORY);
      return { status: 0, reason: this.texts.TRNL_REDIRECT_ERR };
    }
    const url = safeAddress(answer.url);
    // An address that is turned down throws, and so ends as null rather than as a reason.
    if (!url) throw new Error('The address of the redirector is not secure');
    // Set only once the address has been accepted, so a failed redirection leaves the flag as it
    // was.
    if (this.deviceInformationService.isNativeApp) this.userState.isAppKillTriggered = true;
    return { status: 1, url };
  }
}

/** A partner may say of a good answer, too, how it stands. */
function hasFailed(answer: RedirectAnswer): answer is Extract<RedirectAnswer, { status: string }> {
  // Upper and lower case are alike here, and an answer without a status has not failed.
  return 'status' in answer && String(answer.status).toUpperCase() === 'FAIL';
}
