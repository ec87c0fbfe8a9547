import { DOCUMENT, Injectable, inject, signal } from '@angular/core';
import { Theme } from '@app/constants/screens';
import { ConfigService } from '../configuration/config.service';
import { injectTexts } from '../localization/inject-texts';
import { TranslationKey } from '../localization/translations';
import { PreferenceService } from '../preferences/preference.service';
import { Preferences } from '../preferences/preferences';

export interface ThemeRecord {
  /** In the language of the user. */
  readonly displayName: string;
}

const CLASS_PREFIX = 'theme-';
const CUSTOM_THEME = 'custom-theme';

/** Knows the themes of the institution and dresses the page in one of them. */
@Injectable({ providedIn: 'root' })
export class ThemeService {
  private readonly configService = inject(ConfigService);
  private readonly document = inject(DOCUMENT);
  private readonly texts = injectTexts();
  private readonly preferenceService = inject(PreferenceService);
  private readonly appliedTheme = signal(this.readPageTheme());

  private readonly themes: Readonly<Record<Theme, ThemeRecord>> = {
    [Theme.LIGHT]: this.themeRecord('THEME_LIGHT'),
    [Theme.DARK]: this.themeRecord('THEME_DARK'),
    [Theme.LADY]: this.themeRecord('THEME_LADY'),
  };

  /** Those between which the user may choose. Who has a look of his own offers none. */
  get supportedThemes(): Readonly<Partial<Record<Theme, ThemeRecord>>> {
    if (this.hasCustomThemes) return {};
    const offered = this.configService.configObj.customisationConfigs?.supportedThemes ?? Object.values(Theme);
    return Object.fromEntries(Object.entries(this.themes).filter(([theme]) => offered.includes(theme)));
  }

  /** The institution's own start page asks for its own look; navigation then leaves the theme alone. */
  get hasCustomThemes(): boolean {
    return this.document.documentElement.classList.contains(CUSTOM_THEME);
  }

  get activeTheme(): Theme {
    return this.appliedTheme();
  }

  isDarkTheme(): boolean {
    return this.appliedTheme() === Theme.DARK;
  }

  /** The theme that the applied one is built on. */
  getBaseTheme(): Theme.LIGHT | Theme.DARK {
    return this.isDarkTheme() ? Theme.DARK : Theme.LIGHT;
  }

  /** Applies a theme and remembers it as the user's choice. */
  changeThemeAndUpdatePref(theme: string): void {
    if (!this.isSupported(theme)) return;
    this.replaceThemeClass(theme);
    if (this.preferenceService.getPrefAsString(Preferences.ActiveTheme) === String(theme)) return;
    this.preferenceService.setStringPref(Preferences.ActiveTheme, theme);
    this.preferenceService.savePreferences(false);
  }

  /** Changes the look of the page alone. */
  replaceThemeClass(newTheme: string, _currentTheme?: string, _forLogin?: boolean): void {
    if (!this.isSupported(newTheme)) return;
    const { classList } = this.document.documentElement;
    classList.remove(...[...classList].filter(name => name.startsWith(CLASS_PREFIX)));
    classList.add(CLASS_PREFIX + newTheme.toLowerCase());
    this.appliedTheme.set(newTheme);
  }

  private themeRecord(nameKey: TranslationKey): ThemeRecord {
    const { texts } = this;
    return {
      get displayName() {
        return texts[nameKey];
      },
    };
  }

  private isSupported(theme: string): theme is Theme {
    return Object.hasOwn(this.supportedThemes, theme);
  }

  private readPageTheme(): Theme {
    const { classList } = this.document.documentElement;
    return Object.values(Theme).find(theme => classList.contains(CLASS_PREFIX + theme.toLowerCase())) ?? Theme.DARK;
  }
}
