import { Component, inject, input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { LanguageChange } from '@app/stores/trading/login/language-change.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { FrameActions } from '../frame/frame-actions.service';
import { UserMenu } from '../frame/user-menu.service';

/** The buttons at the end of a header: the connection, and what belongs to the user rather than to a page. */
@Component({
  selector: 'app-header-actions',
  imports: [IconButtonComponent, IconComponent, MatMenuModule],
  templateUrl: './header-actions.component.html',
  host: { class: 'header__actions' },
})
export class HeaderActionsComponent {
  readonly connection = input<ConnectionIndicator>();

  protected readonly actions = inject(FrameActions);
  protected readonly themeService = inject(ThemeService);
  protected readonly userMenu = inject(UserMenu);
  private readonly languageChange = inject(LanguageChange);
  private readonly localizationService = inject(LocalizationService);
  protected readonly texts = injectTexts();

  protected readonly themes = Object.entries(this.themeService.supportedThemes);
  protected readonly languages = this.localizationService.availableLanguages;

  protected get selectedLan(): string {
    return this.localizationService.activeLanguageCode;
  }

  protected languageName(code: string): string {
    return this.localizationService.getLongDesc(code);
  }

  protected changeLanguage(code: string): void {
    void this.languageChange.changeLanguage(code);
  }
}
