import { Injectable, inject } from '@angular/core';
import { Theme } from '@app/constants/screens';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { ThemeService } from '@app/core/theme/theme.service';
import { LoginLanguage } from '../login/login-language.service';
import { LoginViewOption, LoginViewOptionIndex, LoginViewOptionsService } from '../login/login-view-options.service';

/** What the menu of the pages before the login has to offer. */
@Injectable({ providedIn: 'root' })
export class PublicMenuEntries {
  private readonly loginLanguage = inject(LoginLanguage);
  private readonly loginViewOptionsService = inject(LoginViewOptionsService);
  private readonly themeService = inject(ThemeService);

  readonly hasConnectionSettings = !inject(BUILD_ENVIRONMENT).production;

  get hasLanguages(): boolean {
    return this.loginLanguage.languagesList.length > 1;
  }

  get hasThemes(): boolean {
    const { supportedThemes } = this.themeService;
    return Theme.LIGHT in supportedThemes && Theme.DARK in supportedThemes;
  }

  get contact(): LoginViewOption | undefined {
    const options = this.loginViewOptionsService.getloginViewOptions();
    return [options[LoginViewOptionIndex.Contact], options[LoginViewOptionIndex.Help]].find(option => option?.link);
  }

  get isEmpty(): boolean {
    return !this.hasLanguages && !this.hasThemes && !this.contact && !this.hasConnectionSettings;
  }
}
