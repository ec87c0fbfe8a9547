import { Injectable, inject } from '@angular/core';
import { RibbonTab } from '@app/config/views/menu-item';
import { ViewId } from '@app/config/views/view-list';
import { ConfigService } from '../configuration/config.service';
import { DeviceInformationService } from '../device/device-information.service';
import { isPhoneSize } from '../device/screen-size';
import { LoggerService } from '../logging/logger.service';
import { JsonFiles } from '../platform/json-files';
import { readRibbonTabs } from './ribbon-file';
import { ScreenKind, WidgetConfig, defaultView, findWidgetConfig } from './view-lookup';

const CATEGORY = 'ViewConfigs';
const RIBBON_FILE = 'shared-remote-resources/desktop-config.json';

/** Knows the menus of the screen that the application runs on. */
@Injectable({ providedIn: 'root' })
export class ViewConfigs {
  private readonly configService = inject(ConfigService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly loggerService = inject(LoggerService);

  /** Where a view stands and what it is called; the default view of the mode for one that has no page. */
  getWidgetConfig(id: ViewId): WidgetConfig | undefined {
    const screen = this.screen();
    const config = findWidgetConfig(id, screen);
    if (config) return config;
    this.loggerService.logError(`No page for the view "${id}": the default view opens`, CATEGORY);
    const fallback = findWidgetConfig(defaultView(screen), screen);
    return fallback && { ...fallback, id };
  }

  getDefaultWidget(): ViewId {
    return defaultView(this.screen());
  }

  /** Puts the institution's own groups into the ribbon. The file may come late or be missing, so nobody waits for it. */
  getCustomizationSpecificDesktopMenuItems(tabs: readonly RibbonTab[]): true {
    this.jsonFiles
      .read(RIBBON_FILE)
      .then(content => {
        const customised = readRibbonTabs(content);
        for (const tab of tabs) tab.menuItems = customised.get(tab.id) ?? tab.menuItems;
      })
      .catch(() => {
        this.loggerService.logInfo('Customised desktop config not available for the product', CATEGORY);
      });
    return true;
  }

  private screen(): ScreenKind {
    const { screenSize, isMobileDevice, isTabletDevice, isFoldableDeviceOpened } = this.deviceInformationService;
    return {
      mode: this.configService.appMode,
      isPhoneSize: isMobileDevice || isPhoneSize(screenSize), // a phone stays one when it is held sideways
      isTablet: isTabletDevice,
      isFoldableOpened: isFoldableDeviceOpened,
    };
  }
}
