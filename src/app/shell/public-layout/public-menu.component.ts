import { Component, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { Theme } from '@app/constants/screens';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LoginLanguage } from '../login/login-language.service';
import { PublicMenuEntries } from './public-menu-entries.service';

/** The menu of the pages before the login, on phones and tablets. */
@Component({
  selector: 'app-public-menu',
  imports: [IconComponent, RouterLink],
  templateUrl: './public-menu.component.html',
  styles: '.menu__item { height: var(--row-phone); color: var(--text-1); }',
})
export class PublicMenuComponent {
  private readonly localizationService = inject(LocalizationService);
  private readonly loginLanguage = inject(LoginLanguage);
  private readonly sheet = inject(MatDialogRef);
  private readonly themeService = inject(ThemeService);
  protected readonly entries = inject(PublicMenuEntries);
  protected readonly texts = injectTexts();

  protected get languageName(): string {
    return this.localizationService.getLongDesc(this.loginLanguage.activeLanguage);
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
