/*
 * Builds the menu entries for languages and themes, each with a check at the active one and an
 * action that asks the service behind it for the change. Both lists are computed: they are made at
 * the first read and again when a signal they have read changes. The fields use inject, so an
 * instance must be created within an injection context.
 */
import { computed, inject } from '@angular/core';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { LanguageChange } from '@app/stores/trading/login/language-change.service';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';

/** The languages and the themes between which the customer chooses in a frame. */
export class LookChoices {
  private readonly languageChange = inject(LanguageChange);
  private readonly localizationService = inject(LocalizationService);
  private readonly themeService = inject(ThemeService);

  /**
   * A code such as 'EN' becomes 'en' for lang alone; the check and the change use it as it stands.
   */
  readonly languages = computed((): readonly MenuEntry[] => {
    const { activeLanguageCode, availableLanguages } = this.localizationService;
    return availableLanguages.map(code => ({
      name: this.localizationService.getLongDesc(code),
      lang: code.toLowerCase(),
      checked: code === activeLanguageCode,
      action: () => void this.languageChange.changeLanguage(code),
    }));
  });
  /**
   * The keys of an object are strings, so the active theme is turned into one before the two are
   * compared.
   */
  readonly themes = computed((): readonly MenuEntry[] =>
    Object.entries(this.themeService.supportedThemes).map(([theme, { displayName }]) => ({
      name: displayName,
      checked: theme === String(this.themeService.activeTheme),
      action: () => {
        this.themeService.changeThemeAndUpdatePref(theme);
      },
    })),
  );
}
