import { Injectable, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { UserState } from '@auth/user-state';
import { CacheKeys } from '../cache/cache-keys';
import { CacheService } from '../cache/cache.service';
import { LanguageMeta } from '../configuration/app-config';
import { ConfigService } from '../configuration/config.service';
import { LoggerService } from '../logging/logger.service';
import { LOCATION, NAVIGATOR } from '../platform/browser';
import { JsonFiles } from '../platform/json-files';
import { SessionEndService } from '../events/session-end.service';
import { chooseFirstLanguage } from './first-language';
import { PageLanguage } from './page-language';
import { Translations, readTranslations } from './translations';

const FOLDER = 'assets/localization';
const DEFAULT_LANGUAGE = 'EN';
const DEFAULT_LANGUAGES: Readonly<Record<string, LanguageMeta>> = {
  EN: { LANG_DIR: 'ltr', LANG_DES: 'English' },
  AR: { LANG_DIR: 'rtl', LANG_DES: 'العربية' },
};
export const DEFAULT_CONTENT_DISPLAY = '2';

interface TextFile {
  readonly name: string;
  readonly content: unknown;
}

/** Owns the texts and the active language. Codes are upper case ("EN"). */
@Injectable({ providedIn: 'root' })
export class LocalizationService {
  /** The tables that are loaded, by language code. */
  readonly translationObj: Record<string, Record<string, string>> = {};
  /** While set, the device's language wins over the one that the trade back end reports. */
  overrideServerLanguage = false;
  /** Comes with the user's data and goes back unchanged when the language is saved. */
  contentDisplayFlag = DEFAULT_CONTENT_DISPLAY;

  private readonly cacheService = inject(CacheService);
  private readonly configService = inject(ConfigService);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly navigator = inject(NAVIGATOR);
  private readonly pageLanguage = inject(PageLanguage);
  private readonly userState = UserState.getInstance();

  private readonly languageCode = signal('');
  /** A new holder whenever texts changed, around the same table: whoever keeps the table sees overrides too. */
  private readonly texts = signal({ table: {} as Translations });
  private readonly direction = computed(() => this.langMeta.supportedLangMeta[this.languageCode()]?.LANG_DIR ?? 'ltr');
  private initialization: Promise<boolean> | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.overrideServerLanguage = false;
      this.contentDisplayFlag = DEFAULT_CONTENT_DISPLAY;
    });
  }

  /** The texts of the active language. */
  get language(): Translations {
    return this.texts().table;
  }

  get activeLanguageCode(): string {
    return this.languageCode() || DEFAULT_LANGUAGE;
  }

  set activeLanguageCode(code: string) {
    if (code === this.languageCode()) return;
    this.languageCode.set(code);
    this.cacheService.activeLanguage = code;
    void this.cacheService.put({ token: CacheKeys.activeLanguage, data: code });
    this.refresh();
    this.pageLanguage.show(code, this.direction());
  }

  get langMeta(): { readonly supportedLangMeta: Readonly<Record<string, LanguageMeta>> } {
    return { supportedLangMeta: this.configService.configObj.languages ?? DEFAULT_LANGUAGES };
  }

  /** The languages that the user may choose. */
  get availableLanguages(): readonly string[] {
    return this.supportedLanguages().filter(code => !this.configService.ignoreLanSet.has(code));
  }

  get isRTLMode(): boolean {
    return this.direction() === 'rtl';
  }

  isRTL(): boolean {
    return this.isRTLMode;
  }

  /** Settles the first language and loads its texts; false when they can't be loaded: then the next call tries again. */
  async init(): Promise<boolean> {
    const loaded = await (this.initialization ??= this.start());
    if (!loaded) this.initialization = undefined;
    return loaded;
  }

  /** The code may come from a partner or a back end, who may know more languages than the application has. */
  changeLangFromPref(code: string): void {
    if (this.isSupported(code)) this.activeLanguageCode = code.toUpperCase();
  }

  isSupported(code: string): boolean {
    return this.supportedLanguages().includes(code.toUpperCase());
  }

  getShortCode(code = this.activeLanguageCode): string {
    return code.toUpperCase();
  }

  /** The active language, or English when the institution does not offer it. */
  getShortCodeValidatingIgnoreState(): string {
    const code = this.activeLanguageCode;
    return this.configService.ignoreLanSet.has(code) ? DEFAULT_LANGUAGE : code;
  }

  getLongDesc(code: string): string {
    return this.langMeta.supportedLangMeta[code]?.LANG_DES ?? '';
  }

  /** The name of the one language that is not active. */
  getOtherLanguageDesc(): string {
    const codes = this.supportedLanguages();
    if (codes.length !== 2) {
      throw new Error('Error: "getOtherLanguageDesc()" can only be used when there are 2 supported languages');
    }
    return this.getLongDesc(codes.find(code => code !== this.activeLanguageCode) ?? '');
  }

  /** The language in whose script a text is written. */
  getLanguageKeyForInputString(text: string): string {
    return /\p{Script=Arabic}/u.test(text) ? 'AR' : 'EN';
  }

  /** Loads the base texts of one language alone, so that the first screen can be shown. */
  async loadIntialLocalizationForActiveLang(code: string): Promise<boolean> {
    await this.getTranslationFileContent(code.toLowerCase(), code, true);
    return code in this.translationObj;
  }

  /** Loads the base texts and the overrides of every language. */
  async setInactiveLocalizationObject(): Promise<void> {
    await Promise.all(this.supportedLanguages().map(code => this.loadLanguage(code)));
  }

  /** Fetches one file. Most institutions have no overrides, so a missing file is left out in silence. */
  async getTranslationFileContent(fileName: string, code: string, activeOnly: boolean): Promise<void> {
    const content = await this.readFile(fileName);
    if (content !== null) this.setTranslationsObject(fileName, content, code, activeOnly);
  }

  /** Takes up one file: the first base table of a language stays, overrides are written over it. */
  setTranslationsObject(fileName: string, content: unknown, code: string, activeOnly: boolean): void {
    const tables = readTranslations(content);
    const kind = fileName.slice(fileName.lastIndexOf('_') + 1).toLowerCase();
    if (this.overrideParts().includes(kind)) {
      for (const target of activeOnly ? [this.activeLanguageCode] : this.supportedLanguages()) {
        const table = this.translationObj[target];
        if (table) Object.assign(table, tables[target]);
      }
    } else if (activeOnly || this.supportedLanguages().includes(code)) {
      const table = tables[code];
      if (table) this.translationObj[code] ??= table;
    }
    this.refresh();
  }

  private async start(): Promise<boolean> {
    await firstValueFrom(this.configService.config);
    const request = { token: CacheKeys.activeLanguage };
    this.activeLanguageCode = chooseFirstLanguage(this.availableLanguages, {
      path: this.location.pathname,
      cached: await this.cacheService.find<string>(request),
      browserLanguages: this.navigator.languages,
    });
    const code = this.activeLanguageCode;
    const overrides = this.readOverrides(code);
    const loaded = await this.loadIntialLocalizationForActiveLang(code);
    if (!loaded) this.loggerService.logError('No texts for the active language', 'LocalizationService');
    // The first screen waits for them too: nobody is to see a text change into the institution's own.
    this.takeOverrides(await overrides, code);
    const others = this.supportedLanguages().filter(language => language !== code);
    void Promise.all(others.map(language => this.loadLanguage(language)));
    return loaded;
  }

  private async loadLanguage(code: string): Promise<void> {
    const overrides = this.readOverrides(code);
    if (!this.translationObj[code]) await this.getTranslationFileContent(code.toLowerCase(), code, false);
    this.takeOverrides(await overrides, code);
  }

  private readOverrides(code: string): Promise<readonly TextFile[]> {
    const parts = this.overrideParts();
    const names = parts.map((_, index) => [code.toLowerCase(), ...parts.slice(0, index + 1)].join('_'));
    return Promise.all(names.map(async name => ({ name, content: await this.readFile(name) })));
  }

  /** Each is written over what stands there, so their order counts. */
  private takeOverrides(files: readonly TextFile[], code: string): void {
    for (const { name, content } of files) {
      if (content !== null) this.setTranslationsObject(name, content, code, false);
    }
  }

  private readFile(name: string): Promise<unknown> {
    return this.jsonFiles.read(`${FOLDER}/${name}.json`).catch(() => null);
  }

  /** Build flavour and institution, as file names carry them; an institution's file needs the flavour's name too. */
  private overrideParts(): string[] {
    const { buildFlavour, customisation } = this.userState;
    const institution = customisation.split('.')[2];
    return [buildFlavour, buildFlavour && institution].filter(part => !!part).map(part => String(part).toLowerCase());
  }

  private refresh(): void {
    const table = this.translationObj[this.languageCode()];
    if (table) this.texts.set({ table: table as Translations });
  }

  private supportedLanguages(): string[] {
    return Object.keys(this.langMeta.supportedLangMeta);
  }
}
