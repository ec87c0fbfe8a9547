import { DestroyRef, Injectable, computed, effect, inject, linkedSignal } from '@angular/core';
import { Router } from '@angular/router';
import { UserSettings } from '@app/config/user-settings';
import { MenuItem } from '@app/config/views/menu-item';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DesktopBridgeMessage } from '@app/core/desktop/desktop-bridge-message';
import { DesktopBridgeService } from '@app/core/desktop/desktop-bridge.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { Layers } from '@app/core/navigation/layers.service';
import { MenuActivation } from '@app/core/navigation/menu-activation.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PageActions } from '@app/core/platform/page-actions.service';
import { deepCopy } from '@app/core/platform/deep-copy';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { UserState } from '@auth/user-state';
import { FrameActions } from '../frame/frame-actions.service';
import { customizeMenuItems, offeredItems, replaceMenuItems } from './menu-content';

/** The menu of the classic frame, as this user gets it on this screen. The frame provides it. */
@Injectable()
export class MainMenu {
  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly desktopBridgeService = inject(DesktopBridgeService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly frameActions = inject(FrameActions);
  private readonly loggerService = inject(LoggerService);
  private readonly menuActivation = inject(MenuActivation);
  private readonly navigationService = inject(NavigationService);
  private readonly pageActions = inject(PageActions);
  private readonly router = inject(Router);
  private readonly storeMenu = inject(StoreMenu);
  private readonly userState = UserState.getInstance();
  private readonly viewAccess = inject(ViewAccess);

  /** On phones the menu covers the page, until there is another one. */
  readonly isOpen = linkedSignal({ source: inject(ShownPage).address, computation: () => false });
  /** In the side navigation, on phones behind the last of the tabs. */
  readonly menuItems = computed(() => this.setMenuItems());
  /** The tabs of a phone. */
  readonly toolbarItems = computed(() =>
    this.adapt(UserSettings.mobileMenuItem.toolbarItems).filter(
      item => item.id === WidgetTypes.MoreWidgets || this.isOffered(item),
    ),
  );

  constructor() {
    effect(() => {
      const dynamicMenuItems = this.menuItems();
      this.menuActivation.setMenuItemsForActivationEx(dynamicMenuItems);
      this.desktopBridgeService.send(DesktopBridgeMessage.SHOW_MENU, { show: true, dynamicMenuItems });
    });
    inject(Layers).follow(this.isOpen, () => {
      this.isOpen.set(false);
    });
    const stopListening = this.desktopBridgeService.on((message, payload) => {
      this.onDesktopMessage(message, payload);
    });
    inject(DestroyRef).onDestroy(() => {
      stopListening();
    });
  }

  isActive(item: MenuItem): boolean {
    return this.menuActivation.isActive(item);
  }

  panelButtonClicked({ id, config, isExternalRoute, menuItemLink = '', isDialog, openAsPopup }: MenuItem): void {
    this.isOpen.set(id === WidgetTypes.MoreWidgets && !this.isOpen());
    if (id === WidgetTypes.MoreWidgets || this.staysOnRequests(id)) return;
    if (isExternalRoute) this.pageActions.openInNewTab(menuItemLink);
    else if (isDialog) void this.componentUtilHelperService.initiatePravoPayment();
    else if (id === WidgetTypes.Logout) this.frameActions.logoutApplication();
    else if (id === WidgetTypes.AboutUs) this.frameActions.openAboutUs();
    else if (openAsPopup) this.dialogRenderService.open(id, { mainTitle: viewList[id].tooltip }, 'browser');
    else this.navigationService.navigateToRootView(id, { navUrl: config.url ?? undefined });
  }

  /** The desktop wrapper shows the same menu in its own frame. */
  private onDesktopMessage(message: string, payload: unknown): void {
    const { id } = (payload ?? {}) as Partial<MenuItem>;
    const entries = this.menuItems().flatMap(item => [item, ...(item.subItems ?? [])]);
    const entry = entries.find(item => item.id === id);
    if (message === String(DesktopBridgeMessage.MENU_CLICK) && entry) this.panelButtonClicked(entry);
    else this.loggerService.logDebug(`The message ${message} of the wrapper is not used`, 'MainMenu');
  }

  /** The page of the requests is kept as it is, unless the menu leads to one of its tabs. */
  private staysOnRequests(id: ViewId): boolean {
    const isShown = id === WidgetTypes.TradeRequests && this.router.url.includes('trade-requests');
    return isShown && !this.userState.requestsDespositTabEnabled;
  }

  /** Copies: the frame marks its entries, and the next user starts from the same lists. */
  private setMenuItems(): readonly MenuItem[] {
    const { isMobileDevice: isPhone } = this.deviceInformationService;
    const { configurableMenuItems, mobileMenuItem, webMenuItems } = UserSettings;
    const hasEntitlement = (key: string) => this.entitlementService.hasEntitlement(key);
    const items = customizeMenuItems(isPhone ? mobileMenuItem.sideNavItemList : webMenuItems, configurableMenuItems, {
      isPhone,
      hasEntitlement,
    });
    return offeredItems(this.adapt(items), item => this.isOffered(item)).map(item =>
      item.subItems ? { ...item, subItems: item.subItems.map(entry => this.storeMenu.marked(entry)) } : item,
    );
  }

  private adapt(items: readonly MenuItem[]): readonly MenuItem[] {
    const replaceable = UserSettings.replaceableMenuItems.filter(({ config }) =>
      this.viewAccess.canOpenPage(config.url),
    );
    return deepCopy(replaceMenuItems(items, replaceable, key => this.entitlementService.hasEntitlement(key)));
  }

  /** Whether something real opens. The language has its own place in every frame. */
  private isOffered({ id, isDialog, isExternalRoute, menuItemLink }: MenuItem): boolean {
    if (isExternalRoute) return !!menuItemLink;
    if (id === WidgetTypes.Logout) return true;
    if (id === WidgetTypes.SendInquiry) return this.frameActions.canSendInquiry;
    if (!this.storeMenu.isOffered(id)) return false;
    return this.viewAccess.canOpen(id) && (!isDialog || this.componentUtilHelperService.hasPaymentPartner());
  }
}
