import { Component, computed, inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { LanguageChange } from '@app/stores/trading/login/language-change.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { UserMenu, UserMenuEntry } from '../frame/user-menu.service';
import { MainMenu } from './main-menu.service';
import { ProviderLineComponent } from './provider-line.component';
import { SideNavigationComponent } from './side-navigation.component';

/** On phones everything that has no tab of its own: further views, the user's own matters, language and theme. */
@Component({
  selector: 'app-more-panel',
  imports: [IconComponent, ProviderLineComponent, SideNavigationComponent],
  templateUrl: './more-panel.component.html',
  styleUrl: './more-panel.component.scss',
  host: {
    role: 'navigation',
    '[attr.aria-label]': 'texts.MENU',
  },
})
export class MorePanelComponent {
  protected readonly menu = inject(MainMenu);
  protected readonly themeService = inject(ThemeService);
  protected readonly userMenu = inject(UserMenu);
  private readonly languageChange = inject(LanguageChange);
  private readonly localizationService = inject(LocalizationService);
  protected readonly texts = injectTexts();

  protected readonly languages = this.localizationService.availableLanguages;
  protected readonly themes = Object.entries(this.themeService.supportedThemes);
  /** What the list above doesn't lead to. */
  protected readonly otherEntries = computed(() => {
    const ids = new Set(this.menu.menuItems().map(({ id }) => id));
    return this.userMenu.entries.filter(({ id }) => !id || !ids.has(id));
  });

  protected get selectedLan(): string {
    return this.localizationService.activeLanguageCode;
  }

  protected languageName(code: string): string {
    return this.localizationService.getLongDesc(code);
  }

  protected run(entry: UserMenuEntry): void {
    this.menu.isOpen.set(false);
    this.userMenu.run(entry);
  }

  protected changeLanguage(code: string): void {
    void this.languageChange.changeLanguage(code);
  }
}
