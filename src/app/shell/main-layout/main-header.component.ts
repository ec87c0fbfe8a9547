import { Component, ElementRef, Injector, afterNextRender, computed, inject, input, output } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { QuickAction } from '@app/constants/controls';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { Layers } from '@app/core/navigation/layers.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { ConnectionSignComponent } from '../header-bar/connection-sign.component';
import { HeaderActionsComponent } from '../header-bar/header-actions.component';
import { IndicesHeaderComponent } from '../header-panels/indices-header.component';
import { HeaderSearch } from './header-search.service';
import { MainMenu } from './main-menu.service';
import { OrderSideHeaderComponent } from './order-side-header.component';
import { QuickActions } from './quick-actions.service';
import { SymbolOfPage } from './symbol-of-page.service';

interface StartButton {
  readonly icon: string;
  readonly label: string;
  readonly isExpanded?: boolean;
  readonly press: () => void;
}

/** The head of every page: where the customer is, the way back, and what he can do from here. */
@Component({
  selector: 'app-main-header',
  imports: [
    ConnectionSignComponent,
    DemoMarkComponent,
    HeaderActionsComponent,
    IconButtonComponent,
    IndicesHeaderComponent,
    OrderSideHeaderComponent,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './main-header.component.html',
  styleUrl: './main-header.component.scss',
  host: { role: 'banner' },
})
export class MainHeaderComponent {
  readonly connection = input<ConnectionIndicator>();
  /** The panels and the buttons need what the frame waits for. */
  readonly isReady = input(false);
  /** There is no panel that shows all of the market. */
  readonly hasIndex = input(true);
  readonly isSideNavMinimised = input(false);
  readonly sideNavWidthChange = output();

  protected readonly menu = inject(MainMenu);
  protected readonly page = inject(ShownPage);
  protected readonly search = inject(HeaderSearch);
  protected readonly quickActions = inject(QuickActions);
  protected readonly symbolOfPage = inject(SymbolOfPage);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly layers = inject(Layers);
  private readonly navigationService = inject(NavigationService);
  protected readonly texts = injectTexts();

  protected readonly Sides = OrderSides;
  protected readonly Action = QuickAction;
  protected readonly searchPage = WidgetTypes.SymbolSearch;
  /** Closes the menu, leads back or opens the menu. */
  protected readonly startButton = computed<StartButton>(() => {
    const { CLOSE, BACK, MENU } = this.texts;
    if (this.menu.isOpen()) {
      return { icon: 'uni-close icon--large', label: CLOSE, press: () => this.menu.isOpen.set(false) };
    }
    if (this.page.isBackButtonVisible()) {
      return { icon: 'uni-arrow-left icon--large', label: BACK, press: () => this.backToParent() };
    }
    return {
      icon: 'fa-bars', // an arrow leads back
      label: MENU,
      isExpanded: !this.isSideNavMinimised(),
      press: () => this.sideNavWidthChange.emit(),
    };
  });

  constructor() {
    this.layers.follow(this.page.isSearching, () => {
      this.page.isSearching.set(false);
    });
  }

  protected get isPhone(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }

  protected openSearch(): void {
    if (this.search.onSearchSymbol()) return;
    this.page.isSearching.set(true);
    const focus = () => this.element.querySelector('input')?.focus();
    afterNextRender(focus, { injector: this.injector });
  }

  private backToParent(): void {
    if (!this.layers.leaveTop()) void this.navigationService.backToParent();
  }
}
