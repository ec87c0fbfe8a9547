import { Injectable, Injector, inject } from '@angular/core';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { escapeMarkup } from '@app/core/formatting/highlighted-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { JsonFiles } from '@app/core/platform/json-files';

/** `release-notes-<language>.json`, which is published with each version. */
interface ReleaseNotes {
  readonly version: string;
  readonly notes: readonly string[];
}

const SEEN_VERSION = { token: 'releaseNotesSeen', category: CacheCategory.Persistant };

/** Shows the user once what a new version has brought. */
@Injectable({ providedIn: 'root' })
export class ReleaseNotePreviewService {
  private readonly cacheService = inject(CacheService);
  private readonly injector = inject(Injector);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly version = inject(BUILD_ENVIRONMENT).appVersion;

  /** There are notes on this version, and nobody has seen them on this device. */
  async checkReleaseNoteAvailable(): Promise<boolean> {
    const seenVersion = await this.cacheService.find<string>(SEEN_VERSION);
    return seenVersion !== this.version && (await this.loadNotes()) !== null;
  }

  /** Shows the notes on this version, also to whoever wants to read them again. */
  async validateAndShowRNSummary(): Promise<void> {
    const notes = await this.loadNotes();
    if (!notes) return;
    const { RELEASE_NOTES, BTN_OK } = this.texts;
    const content = `<ul>${notes.map(note => `<li>${escapeMarkup(note)}</li>`).join('')}</ul>`;
    const message = { title: RELEASE_NOTES, content, loadContentFromHtml: true, btnLabel1: BTN_OK };
    await this.injector.get(DialogRenderService).open('dialogBox', message).result;
    await this.cacheService.put({ ...SEEN_VERSION, data: this.version });
  }

  private async loadNotes(): Promise<readonly string[] | null> {
    const language = this.localizationService.activeLanguageCode.toLowerCase();
    try {
      const file = await this.jsonFiles.read(`shared-remote-resources/release-notes-${language}.json`);
      const { version, notes } = file as ReleaseNotes;
      return version === this.version && notes.length ? notes : null;
    } catch (error) {
      this.loggerService.logInfo(`There are no release notes: ${String(error)}`, 'ReleaseNotePreviewService');
      return null;
    }
  }
}
