/*
 * Gathers theme, language, build and user for `logoName` and shows the picture of that name from
 * the images folder. The choice itself is made in `logoName`, and this component only supplies its
 * facts.
 */
import { Component, computed, inject } from '@angular/core';
import { LocalizationService } from '@app/core/localization/localization.service';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { ThemeService } from '@app/core/theme/theme.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { UserState } from '@auth/user-state';
import { logoName } from './logo-name';

/** The institution's logo for the theme and the language of the page. */
@Component({
  selector: 'app-logo',
  template: `
    @if (logoUrl(); as logo) {
      <img [src]="'assets/images/' + logo + '.svg'" alt="" height="20" />
    }
  `,
  host: { class: 'header__logo' },
})
export class LogoComponent {
  private readonly buildEnvironment = inject(BUILD_ENVIRONMENT);
  private readonly localizationService = inject(LocalizationService);
  private readonly themeService = inject(ThemeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  /**
   * UserState is a single instance outside Angular's injector, so a provider in a test doesn't
   * replace it.
   */
  private readonly userState = UserState.getInstance();

  /**
   * A dark theme, AR, `enableFaceLift` and a navigation logo of the build's own give
   * `client-nav-logo-dark-ar`, and the template adds folder and `.svg`. `isInLanguage` is left out
   * and therefore counts as true.
   */
  protected readonly logoUrl = computed(() => {
    const { kvrSpecialCustomer } = this.tradeUserDataStore.userEntity;
    return logoName({
      baseTheme: this.themeService.getBaseTheme(),
      language: this.localizationService.activeLanguageCode,
      isWorkstation: this.userState.enableFaceLift,
      hasOwnNavLogo: this.buildEnvironment.overrideSideNavLogo,
      isSpecialCustomer: !!kvrSpecialCustomer,
    });
  });
}
