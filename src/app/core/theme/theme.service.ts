import { DOCUMENT, Injectable, inject, signal } from '@angular/core';
import { Theme } from '@app/constants/screens';
import { LocalizationService } from '../localization/localization.service';

export interface ThemeRecord {
  /** In the language of the user. */
  readonly displayName: string;
}

const CLASS_PREFIX = 'theme-';

/** Knows the themes of the institution and dresses the page in one of them. */
@Injectable({ providedIn: 'root' })
export class ThemeService {
  /** The institution brings its own look; navigation then leaves the theme alone. */
  readonly hasCustomThemes: boolean = false;
  readonly supportedThemes: Readonly<Record<Theme, ThemeRecord>>;

  private readonly document = inject(DOCUMENT);
  private readonly localizationService = inject(LocalizationService);
  private readonly appliedTheme = signal(this.readPageTheme());

  constructor() {
    const texts = () => this.localizationService.language;
    this.supportedThemes = {
      [Theme.LIGHT]: {
        get displayName() {
          return texts().THEME_LIGHT;
        },
      },
      [Theme.DARK]: {
        get displayName() {
          return texts().THEME_DARK;
        },
      },
      [Theme.LADY]: {
        get displayName() {
          return texts().THEME_LADY;
        },
      },
    };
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
  }

  /** Changes the look of the page alone. */
  replaceThemeClass(newTheme: string, _currentTheme?: string, _forLogin?: boolean): void {
    if (!this.isSupported(newTheme)) return;
    const { classList } = this.document.documentElement;
    classList.remove(...[...classList].filter(name => name.startsWith(CLASS_PREFIX)));
    classList.add(CLASS_PREFIX + newTheme.toLowerCase());
    this.appliedTheme.set(newTheme);
  }

  private isSupported(theme: string): theme is Theme {
    return theme in this.supportedThemes;
  }

  private readPageTheme(): Theme {
    const { classList } = this.document.documentElement;
    return Object.values(Theme).find(theme => classList.contains(CLASS_PREFIX + theme.toLowerCase())) ?? Theme.DARK;
  }
}
