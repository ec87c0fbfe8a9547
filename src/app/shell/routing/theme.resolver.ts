import { Injectable, inject } from '@angular/core';
import { ActivatedRouteSnapshot } from '@angular/router';
import { Theme } from '@app/constants/screens';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ThemeService } from '@app/core/theme/theme.service';

/** Dresses the login page in the light theme and every other page in the user's own. */
@Injectable({ providedIn: 'root' })
export class ThemeResolver {
  private readonly preferenceService = inject(PreferenceService);
  private readonly themeService = inject(ThemeService);

  resolve({ routeConfig }: Pick<ActivatedRouteSnapshot, 'routeConfig'>): true {
    if (this.themeService.hasCustomThemes) return true;
    if (routeConfig?.path === 'login') {
      this.themeService.replaceThemeClass(this.offered(Theme.LIGHT), this.activeTheme(), true);
      return true;
    }
    this.applyActiveTheme();
    // On a device that does not know the user yet his choice arrives only after the login.
    if (!this.preferenceService.isInitialPrefSet) {
      this.preferenceService.initialPrefResolveListner().subscribe(() => {
        this.applyActiveTheme();
      });
    }
    return true;
  }

  private applyActiveTheme(): void {
    const chosen = this.activeTheme();
    const theme = this.offered(chosen);
    if (theme === chosen) this.themeService.changeThemeAndUpdatePref(theme);
    else this.themeService.replaceThemeClass(theme); // what he has chosen elsewhere stays his choice
  }

  /** Where the institution doesn't offer the theme, the first one that it does. */
  private offered(theme: string): string {
    const [first = ''] = Object.keys(this.themeService.supportedThemes);
    return theme in this.themeService.supportedThemes ? theme : first;
  }

  private activeTheme(): string {
    return this.preferenceService.getPrefAsString(Preferences.ActiveTheme);
  }
}
