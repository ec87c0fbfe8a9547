import { inject } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MatDialog } from '@angular/material/dialog';
import { ActivatedRoute, Router } from '@angular/router';
import { CacheService } from '@app/core/cache/cache.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations } from '@app/core/localization/translations';
import { LoggerService } from '@app/core/logging/logger.service';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { signalFields } from '@app/core/platform/signal-fields';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from '../workspace/widget-library.service';
import { findDialogPlace } from './dialog-data';
import { widgetFields } from './widget-fields';

/** What every widget has at hand. */
export abstract class WidgetServices extends signalFields(widgetFields) {
  readonly bottomSheet = inject(MatBottomSheet);
  readonly cacheService = inject(CacheService);
  readonly deviceInformationService = inject(DeviceInformationService);
  readonly dialog = inject(MatDialog);
  readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  readonly localizationService = inject(LocalizationService);
  readonly loggerService = inject(LoggerService);
  readonly navigationService = inject(NavigationService);
  readonly notificationService = inject(NotificationService);
  readonly preferencesService = inject(PreferenceService);
  readonly route = inject(ActivatedRoute, { optional: true }) ?? inject(Router).routerState.root;
  readonly userState = UserState.getInstance();
  readonly widgetLibraryService = inject(WidgetLibraryService);

  protected readonly dialogPlace = findDialogPlace(this);
  /** The data of the dialog that was opened for this widget. Give it its type by `declare readonly popupData: ...`. */
  readonly popupData = this.dialogPlace.popupData;

  get isMobileDevice(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }

  get isTabletDevice(): boolean {
    return this.deviceInformationService.isTabletDevice;
  }

  get isDesktopWrapper(): boolean {
    return this.deviceInformationService.isDesktopWrapper;
  }

  /** The look of the workstation. */
  get enableFaceLift(): boolean {
    return this.userState.enableFaceLift;
  }

  get enableStoreFacelift(): boolean {
    return this.userState.enableStoreFacelift;
  }

  /** The texts of the active language, for templates: `{{ texts.MARKET_DEPTH }}`. */
  get texts(): Translations {
    return this.localizationService.language;
  }

  /** Ids of elements that may stand several times on the page end in this. */
  get uniqueId(): string {
    return `${this.widgetId ?? ''}~${this.outletId ?? ''}`;
  }
}
