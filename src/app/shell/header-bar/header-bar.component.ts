import { NgComponentOutlet } from '@angular/common';
import { Component, Type, computed, inject, input, signal } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ViewLoader } from '@app/core/navigation/view-loaders';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { ThemeService } from '@app/core/theme/theme.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { UserState } from '@auth/user-state';
import { FrameActions } from '../frame/frame-actions.service';
import { WorkspaceCatalogue } from '../workspace-tabs/workspace-catalogue.service';
import { HEADER_PANELS } from './header-panels';
import { LanguageChange } from './language-change.service';
import { logoName } from './logo-name';

/** The top of the workstation: logo, market, accounts, and what belongs to the user rather than to a page. */
@Component({
  selector: 'app-header-bar',
  imports: [IconComponent, MatMenuModule, NgComponentOutlet],
  templateUrl: './header-bar.component.html',
})
export class HeaderBarComponent {
  readonly connection = input<ConnectionIndicator>();
  /** The panels need what the frame waits for. */
  readonly isReady = input(false);

  protected readonly actions = inject(FrameActions);
  protected readonly themeService = inject(ThemeService);
  private readonly buildEnvironment = inject(BUILD_ENVIRONMENT);
  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly languageChange = inject(LanguageChange);
  private readonly localizationService = inject(LocalizationService);
  private readonly notificationService = inject(NotificationService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  protected readonly marketPanel = signal<Type<unknown> | null>(null);
  protected readonly accountPanel = signal<Type<unknown> | null>(null);
  protected readonly themes = Object.entries(this.themeService.supportedThemes);
  protected readonly languages = this.localizationService.availableLanguages;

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

  constructor() {
    const { market, account } = inject(HEADER_PANELS);
    void this.load(market).then(panel => {
      this.marketPanel.set(panel);
    });
    void this.load(account).then(panel => {
      this.accountPanel.set(panel);
    });
  }

  protected get hasAlerts(): boolean {
    return this.catalogue.find('alerts') !== undefined;
  }

  protected get texts() {
    return this.localizationService.language;
  }

  protected get selectedLan(): string {
    return this.localizationService.activeLanguageCode;
  }

  protected get userName(): string {
    const { firstName, lastName } = this.tradeUserDataStore.userEntity;
    return [firstName, lastName].filter(Boolean).join(' ');
  }

  protected languageName(code: string): string {
    return this.localizationService.getLongDesc(code);
  }

  protected openAlerts(): void {
    this.notificationService.notify(NotificationTypes.FaceliftNewWidgetNavigation, { id: 'alerts' });
  }

  protected changeLanguage(code: string): void {
    void this.languageChange.changeLanguage(code);
  }

  private async load(loader: ViewLoader | undefined): Promise<Type<unknown> | null> {
    return (await loader?.()) ?? null;
  }
}
