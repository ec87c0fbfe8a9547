import { Component, DestroyRef, OnInit, computed, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { ConfigService } from '@app/core/configuration/config.service';
import { ClientDeviceInfo } from '@app/core/device/client-device-info';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectDialogs } from '@app/core/dialogs/inject-dialogs';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PublicMenuEntries } from './public-menu-entries.service';
import { storeGroups } from './store-groups';
import { MESH_VIEW_BOX, wireMesh } from './wire-mesh';

/** The frame around every page before the login: picture, group logo, the page itself, stores and version. */
@Component({
  selector: 'app-public-layout',
  imports: [IconButtonComponent, IconComponent, RouterOutlet],
  templateUrl: './public-layout.component.html',
  styleUrl: './public-layout.component.scss',
  host: { class: 'widget' },
})
export class PublicLayoutComponent implements OnInit {
  private readonly config = inject(ConfigService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = injectDialogs();
  private readonly localizationService = inject(LocalizationService);
  private readonly themeService = inject(ThemeService);
  protected readonly device = inject(DeviceInformationService);
  protected readonly texts = injectTexts();

  protected readonly menuEntries = inject(PublicMenuEntries);
  protected readonly appVersion = ClientDeviceInfo.getInstance().deviceClientVersion();
  protected readonly year = inject(CommonHelperService).getVersionYearRange();
  protected readonly mapImage = wireMesh();
  protected readonly meshViewBox = MESH_VIEW_BOX;

  protected readonly logoImage = computed(
    () => `assets/images/kvr-logo-${this.themeService.getBaseTheme().toLowerCase()}.svg`,
  );
  protected readonly loginViewKvrUrl = computed(() => {
    const { AR, EN } = this.config.configObj.customisationConfigs?.kvrURL ?? {};
    return [this.localizationService.isRTL() ? AR : '', EN].find(Boolean) ?? '';
  });
  protected readonly urlObj = computed(() => this.config.configObj.privacyTermsAndConditionsUrls ?? {});
  protected readonly wrapperUrls = computed(() => this.config.configObj.smartBannerConfig?.wrapperUrls ?? {});
  protected readonly stores = computed(() =>
    storeGroups
      .map(group => ({ ...group, stores: group.stores.filter(({ key }) => this.wrapperUrls()[key]) }))
      .filter(({ stores }) => stores.length > 0),
  );
  /** The store that has the application for this phone; empty while nothing is offered. */
  protected readonly smartBannerUrl = signal('');
  protected readonly virtualKeyboardVisible = inject(NativeShellService).isKeyboardOpen;

  private isMenuOpen = false;

  ngOnInit(): void {
    if (!this.device.isNativeApp) this.showSmartBanner();
  }

  /** On an iPhone the browser itself offers the application, by the page's own mark. */
  protected showSmartBanner(): void {
    if (this.device.isAndroid) this.smartBannerUrl.set(this.wrapperUrls()['google-play-app'] ?? '');
  }

  /** The first tap loads the windows: another one meanwhile opens no second menu. */
  protected async onMenuOpen(): Promise<void> {
    const dialogs = await this.dialogs();
    if (this.isMenuOpen || this.destroyRef.destroyed) return;
    const menu = dialogs.open('publicMenu', {}, 'menu');
    this.isMenuOpen = true;
    // The language can't change once the data of a user have come in it.
    const stopWatching = this.destroyRef.onDestroy(menu.close);
    await menu.result;
    stopWatching();
    this.isMenuOpen = false;
  }
}
