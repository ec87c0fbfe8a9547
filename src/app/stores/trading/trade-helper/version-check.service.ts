/*
 * Asks the back office which version an institution has published and offers to reload the page
 * when it differs from the running build. A check leads from the institution's id through the
 * request and the reading of the answer to the question for the user; a yes covers the page and
 * reloads it. Versions are compared for being different, not for being newer, so an older one is
 * offered as well. A flag on the instance keeps a second question from opening while one waits for
 * its answer.
 */
import { Injectable, inject } from '@angular/core';
import { backOfficePaths } from '@protocol/services/back-office';
import { TRADE_PROTOCOL_VERSION } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { AdminServiceRequestTypes } from '@protocol/trade/message-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { DialogMessage } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { LOCATION } from '@app/core/platform/browser';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';

/**
 * The key in the answer's DAT under which the pairs stand.
 */
const VERSIONS = 'INST|VER';
/** The first three parts of the published version are the institution's own. */
const INSTITUTION_PARTS = 3;
/**
 * Read as no published version: it becomes undefined, so that no question follows.
 */
const NO_VERSION = '0';

/** Tells the user when his institution has published another version of the application. */
@Injectable({ providedIn: 'root' })
export class VersionCheck {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly location = inject(LOCATION);
  private readonly appVersion = inject(BUILD_ENVIRONMENT).appVersion;
  private readonly texts = injectTexts();
  private isAsking = false;

  /** A check that fails says nothing: the next one will. */
  async check(): Promise<void> {
    const institutionId = await this.configService.getConfigVal('institutionParams', 'institutionId');
    if (!institutionId) return;
    try {
      const version = await this.requestVersion(institutionId);
      // With "1.2.3.4.5.6" this leaves "4.5.6" to compare with the build's own version. Three
      // parts or fewer leave an empty string, which ends the check without an offer.
      const published = version?.split('.').slice(INSTITUTION_PARTS).join('.');
      // The full version is handed on, so the message shows the institution's parts too. Awaiting
      // here lets a failing dialog end in the same catch as a failing request.
      if (version && published && published !== this.appVersion) await this.offer(version);
    } catch (error) {
      this.loggerService.logDebug('The version of the application could not be checked', 'TradeHelperService', error);
    }
  }

  /** Asks once at a time which version the user wants; the new one comes with a fresh page. */
  async offer(version: string): Promise<void> {
    if (this.isAsking) return;
    // Set before the first await, so a call made while the dialog is open returns at once and its
    // version is dropped.
    this.isAsking = true;
    try {
      const message = this.describe(version);
      if (await this.dialogRenderService.ask(message)) this.loadNewVersion(message);
    } finally {
      // Also runs when the dialog fails; otherwise no later check could ask again.
      this.isAsking = false;
    }
  }

  /** The message covers the page until it is gone. */
  private loadNewVersion({ title, content, activeLanguageCode }: DialogMessage): void {
    this.dialogRenderService.open('dialogBox', { title, content, activeLanguageCode }, 'cover', { mustAnswer: true });
    this.location.reload();
  }

  /**
   * The version is put in through a function, because a plain replacement string would have
   * patterns such as "$&" expanded.
   */
  private describe(version: string): DialogMessage {
    return {
      activeLanguageCode: this.localizationService.activeLanguageCode,
      title: this.texts.VERSION_UPDATE,
      content: this.texts.VERSION_UPDATE_NEW_MSG.replace('|VERSION|', () => version),
      btnLabel1: this.texts.USE_NEWER_VERSION,
      btnLabel2: this.texts.USE_CURRENT_VER,
    };
  }

  private async requestVersion(institutionId: string): Promise<string | undefined> {
    const header = {
      MSG_GRP: TradeMetaGroups.AdminService,
      MSG_TYP: AdminServiceRequestTypes.IntitutionAppVersion,
      VER: TRADE_PROTOCOL_VERSION,
    };
    const body = JSON.stringify({ HED: header, DAT: { INST: institutionId } });
    const url = `${this.configService.backOfficeUrl}/${backOfficePaths.versionCheck}`;
    const headers = { 'Content-Type': 'application/json' };
    const { data } = await this.dataService.sendAjaxRequest({ url, method: 'POST', headers, body }, false);
    return publishedVersion(data);
  }
}

/** The answer names "institution|version" pairs, of which the first counts. */
function publishedVersion(data: unknown): string | undefined {
  // The answer's shape is unchecked, so a missing or null level gives undefined instead of an
  // error.
  const response = (data as { response?: { DAT?: Readonly<Record<string, unknown>> | null } | null } | null)?.response;
  const text = response?.DAT?.[VERSIONS];
  // From "7|1.2.3.4.5.6,8|2.0" this takes "1.2.3.4.5.6". A first pair without "|" gives undefined.
  const version = typeof text === 'string' ? text.split(',')[0]?.split('|')[1] : undefined;
  return version === NO_VERSION ? undefined : version;
}
