import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppMode } from '@app/config/app-mode';
import { UserSettings } from '@app/config/user-settings';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { UserState } from '@auth/user-state';
import { DesktopBridgeMessage } from '../desktop/desktop-bridge-message';
import { DesktopBridgeService } from '../desktop/desktop-bridge.service';
import { DeviceInformationService } from '../device/device-information.service';
import { CommonHelperService } from '../formatting/common-helper.service';
import { NavigationService } from '../navigation/navigation.service';
import { LOCATION } from '../platform/browser';

const LOGIN_PAGES = /login|oneTimePassword/;

/** Leads a user who has logged in to where he wanted to go. */
@Injectable({ providedIn: 'root' })
export class FirstScreen {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly desktopBridgeService = inject(DesktopBridgeService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly location = inject(LOCATION);
  private readonly navigationService = inject(NavigationService);
  private readonly router = inject(Router);
  private readonly userState = UserState.getInstance();

  /** False on any other page: there the user goes on with what he does. */
  isDue(): boolean {
    return LOGIN_PAGES.test(this.router.url);
  }

  open(redirectURL: string | null): void {
    const { isUserRedirected, isSuccessTransaction } = this.userState;
    this.desktopBridgeService.send(DesktopBridgeMessage.WINDOW_TYPE_CHANGE, { screen: 'main' });
    if (isUserRedirected && isSuccessTransaction === 'false') {
      this.navigationService.navigateToRootView(WidgetTypes.TradeRequests);
    } else if (redirectURL && this.commonHelperService.doesRedirectAllowed(redirectURL)) {
      const { pathname, search } = new URL(redirectURL, this.location.origin);
      void this.router.navigateByUrl(pathname + search);
    } else {
      this.openDefault();
    }
  }

  /** For whom no other page is meant. */
  openDefault(): void {
    this.navigationService.navigateToRootView(this.defaultView());
  }

  private defaultView(): ViewId {
    return this.deviceInformationService.isTabletDevice
      ? UserSettings.defaultWidget[AppMode.WEB]
      : this.commonHelperService.getDefaultWidget();
  }
}
