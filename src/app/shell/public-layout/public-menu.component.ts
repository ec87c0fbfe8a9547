import { Component, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { ThemeService } from '@app/core/theme/theme.service';
import { Theme } from '@app/constants/screens';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LoginLanguage } from '../login/login-language.service';
import { LoginViewOptionIndex, LoginViewOptionsService } from '../login/login-view-options.service';

/** The menu of the pages before the login, on phones and tablets. */
@Component({
  selector: 'app-public-menu',
  imports: [IconComponent, RouterLink],
  templateUrl: './public-menu.component.html',
  styles: '.menu__item { height: var(--row-phone); color: var(--text-1); }',
})
export class PublicMenuComponent {
  protected readonly showConnectionSetting = !inject(BUILD_ENVIRONMENT).production;

  private readonly localizationService = inject(LocalizationService);
  private readonly loginLanguage = inject(LoginLanguage);
  private readonly loginViewOptionsService = inject(LoginViewOptionsService);
  private readonly sheet = inject(MatDialogRef);
  private readonly themeService = inject(ThemeService);
  protected readonly texts = injectTexts();

  protected get hasThemes(): boolean {
    const { supportedThemes } = this.themeService;
    return Theme.LIGHT in supportedThemes && Theme.DARK in supportedThemes;
  }

  protected get hasLanguages(): boolean {
    return this.loginLanguage.languagesList.length > 1;
  }

  protected get languageName(): string {
    return this.localizationService.getLongDesc(this.loginLanguage.activeLanguage);
  }

  protected get platformOrContactUsDetails() {
    const options = this.loginViewOptionsService.getloginViewOptions();
    return [options[LoginViewOptionIndex.Contact], options[LoginViewOptionIndex.Help]].filter(option => option?.link);
  }

  /** Goes through the languages one by one. */
  protected changeLanguage(): void {
    const codes = this.loginLanguage.languagesList.map(({ LANG_CODE }) => LANG_CODE);
    const next = codes[(codes.indexOf(this.loginLanguage.activeLanguage) + 1) % codes.length];
    if (next) this.loginLanguage.select(next);
    this.onClick();
  }

  /** For these pages alone: a user who logs in finds his own theme. */
  protected onThemeClick(): void {
    this.themeService.replaceThemeClass(this.themeService.isDarkTheme() ? Theme.LIGHT : Theme.DARK);
    this.onClick();
  }

  protected onClick(): void {
    this.sheet.close();
  }
}
