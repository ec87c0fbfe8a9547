import {
  DOCUMENT,
  Directive,
  Injector,
  Input,
  OnChanges,
  OnDestroy,
  OnInit,
  SimpleChanges,
  TemplateRef,
  ViewChild,
  afterNextRender,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Params, Router } from '@angular/router';
import { Subscription, TeardownLogic, combineLatest } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SplitSize } from '@app/constants/layouts';
import { SnackBarPanelClass, SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { CacheService } from '@app/core/cache/cache.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import type { DialogRenderService, OpenWindow } from '@app/core/dialogs/dialog-render.service';
import { injectLoadedDialogs } from '@app/core/dialogs/inject-dialogs';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { defineSignalFields } from '@app/core/platform/signal-fields';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from '../workspace/widget-library.service';
import { WidgetOptionChange } from '../workspace/widget-messages';
import { findDialogPlace } from './dialog-data';
import { takeFoundSymbol } from './found-symbol';
import { FullScreen } from './full-screen';
import { Hold } from './hold';
import { HostWidgetDirective } from './host-widget.directive';
import type { MaximisedWidget } from './maximised-widget-dialog.component';
import { identifiersOf, takeHandedData } from './route-place';
import { SavedState } from './saved-state';
import { SettingsIcon } from './settings-icon.service';
import { ShownSymbol } from './shown-symbol';
import { NavLinks, fieldsOfDialog, widgetFields } from './widget-fields';
import { WidgetFrameDirective } from './widget-frame.directive';
import './widget-notifications';

/**
 * The base of everything that shows data. A widget overrides the hooks that it needs; they do nothing here, so none
 * has to be called. A page that is kept in the background disappears and later appears again, so what `onViewAppear`
 * and `onSymbolChange` subscribe goes to `untilHidden` and `untilNextSymbol`, or is released in `onViewDisappear`.
 * What is private begins with "#": widgets use the same names.
 */
@Directive({ hostDirectives: [HostWidgetDirective], host: { class: 'widget' } })
export abstract class BaseWidgetComponent implements OnInit, OnChanges, OnDestroy {
  @Input() declare widgetId: string | undefined;
  @Input() declare outletId: string | undefined;
  /** A widget whose symbol is bound follows its host alone. */
  @Input() declare exgStock: SymbolPair | undefined;
  @Input() declare outletSize: SplitSize | undefined;
  @Input() declare navLinks: NavLinks | false | undefined;
  @Input() declare addCardClass: boolean;
  @Input() declare popupMode: boolean;
  @Input() declare isPopup: boolean;
  @Input() declare isOneStopTrading: boolean;
  @Input() declare hideHeader: boolean;
  @Input() declare isSingleWidget: boolean;
  @Input() declare tabHeaderPageId: string | undefined;
  @Input() declare swipeable: boolean;

  @ViewChild('slider') protected slider: unknown;
  /** What full screen shows, where that differs from the widget itself. */
  @ViewChild('widget') protected widget: TemplateRef<unknown> | undefined;

  declare autoAdjust: boolean;
  declare settingsIcon: boolean;
  declare isMaximised: boolean;
  declare maximisedDialogRef: OpenWindow | undefined;
  declare hideMaximize: boolean;
  declare cacheKey: string | undefined;

  readonly cacheService = inject(CacheService);
  readonly deviceInformationService = inject(DeviceInformationService);
  readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  readonly localizationService = inject(LocalizationService);
  readonly loggerService = inject(LoggerService);
  readonly navigationService = inject(NavigationService);
  readonly notificationService = inject(NotificationService);
  readonly preferencesService = inject(PreferenceService);
  readonly route = inject(ActivatedRoute, { optional: true }) ?? inject(Router).routerState.root;
  readonly userState = UserState.getInstance();
  readonly widgetLibraryService = inject(WidgetLibraryService);
  readonly texts = injectTexts();

  protected readonly dialogPlace = findDialogPlace(this);
  /** The data of the dialog that was opened for this widget. Give it its type by `declare readonly popupData: ...`. */
  readonly popupData = this.dialogPlace.popupData;

  appSearchListenerSubscription: Subscription | undefined;

  readonly #busy = signal(false);
  readonly #dialogs = injectLoadedDialogs();
  readonly #document = inject(DOCUMENT);

  readonly #givenHeight = signal<number | undefined>(undefined);
  readonly #host = inject(HostWidgetDirective, { self: true });
  readonly #injector = inject(Injector);
  readonly #settingsIcons = inject(SettingsIcon);
  readonly #parameters = toSignal(combineLatest([this.route.queryParams, this.route.params]), {
    requireSync: true,
  });

  readonly #fullScreen = new FullScreen();
  readonly #savedState = new SavedState();
  readonly #symbol = new ShownSymbol(this, (previous, current, event) => {
    this.onSymbolChange(previous, current, event);
  });
  readonly #viewHold = new Hold();
  /** They come back into view with this one. */
  #hiddenInside: BaseWidgetComponent[] = [];

  constructor() {
    defineSignalFields(this, widgetFields());
    this.#host.widget = this;
  }

  /** Opens windows. The login page does without them; what stands there asks by `injectDialogs()`. */
  get dialog(): DialogRenderService {
    return this.#dialogs();
  }

  /** It, or a widget around it, has a window of its own. */
  get isInDialog(): boolean {
    return !!this.dialogPlace.dialogRef;
  }

  get isMobileDevice(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }

  get isTabletDevice(): boolean {
    return this.deviceInformationService.isTabletDevice;
  }

  get isTouchDevice(): boolean {
    return this.deviceInformationService.isTouchDevice;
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

  /** Ids of elements that may stand several times on the page end in this. */
  get uniqueId(): string {
    return `${this.widgetId ?? ''}~${this.outletId ?? ''}`;
  }

  /** Pixels given by the layout; without it the widget fills its place. */
  @Input()
  get height(): number | undefined {
    return this.#givenHeight();
  }

  set height(height: number | undefined) {
    this.#givenHeight.set(height);
  }

  /** The parameters with which the view was opened. */
  get queryParams(): Params {
    const [query, own] = this.#parameters();
    return this.dialogPlace.dialogRef ? {} : { ...query, ...own };
  }

  /** Who decides which symbol this widget shows: the widget itself, or the one around it that binds the symbol. */
  get symbolOwner(): BaseWidgetComponent {
    const around = this.#host.parent?.widget;
    return this.#symbol.isBound && around ? around.symbolOwner : this;
  }

  get widgetContainer(): WidgetFrameDirective | undefined {
    return this.#host.frame;
  }

  /** Pixels that the frame has left for the body; layouts say instead what each of their children gets. */
  get subWidgetHeight(): number | undefined {
    return this.#host.frame?.bodyHeight();
  }

  ngOnChanges(changes: SimpleChanges): void {
    if ('exgStock' in changes) this.#symbol.takeBound();
    this.onChanges(changes);
  }

  ngOnInit(): void {
    this.#takePlace();
    takeHandedData(this, this.route, this.dynamicRouterDataService);
    if (this.settingsIcon) this.#settingsIcons.show(this);
    if (!this.dialogPlace.dialogRef) this.#symbol.follow(); // there only the dialog's own search changes it
    this.onInit();
    this.hideMaximizeInMac();
    if (this.swipeable) return;
    const appear = () => {
      this.appear();
    };
    afterNextRender(appear, { injector: this.#injector });
  }

  ngOnDestroy(): void {
    if (!this.swipeable) this.#leaveView();
    this.#host.stage.set('gone');
    this.#letGo();
    this.#symbol.stop();
    this.appSearchListenerSubscription?.unsubscribe();
    this.#settingsIcons.withdraw(this);
    this.dialogPlace.release();
    this.onDestroy();
    this.maximisedDialogRef?.close();
  }

  /** For hosts of `swipeable` widgets and of pages that are kept: the widget comes into view. */
  appear(): void {
    const stage = this.#stage;
    if (stage === 'shown' || stage === 'gone') return;
    if (stage === 'hidden' && this.settingsIcon) this.#settingsIcons.show(this);
    this.#host.stage.set('shown');
    this.onViewAppear();
    this.#symbol.appear();
    for (const widget of this.#hiddenInside.splice(0)) widget.appear();
  }

  /** For the same hosts: it leaves view, with every widget in it. */
  disappear(): void {
    if (this.#stage !== 'shown') return;
    const inside = [...this.#host.children].flatMap(({ widget }) => widget ?? []);
    this.#hiddenInside = inside.filter(widget => widget.#stage === 'shown');
    for (const widget of this.#hiddenInside) widget.disappear();
    this.#settingsIcons.withdraw(this);
    this.#leaveView();
  }

  /** Shows a symbol; also the one that is shown already, since the event may carry something else that is new. */
  changeSymbol(symbol: SymbolPair, event?: SymbolChange): void {
    this.#symbol.change(symbol, event);
  }

  /** A request is running: the frame shows its line. */
  get isBusy(): boolean {
    return this.#busy();
  }

  startSpinner(): void {
    this.#busy.set(true);
  }

  endSpinner(): void {
    this.#busy.set(false);
  }

  showSnackBar(message: string | readonly string[], panelClass: SnackBarPanelClass, isSpokenByField = false): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data: message, panelClass, isSpokenByField });
  }

  /** `TimeIntervals.Infinite` keeps the message until the user closes it. */
  showSnackBarWithCustomDuration(
    message: string | readonly string[],
    panelClass: SnackBarPanelClass,
    durationMs: number,
  ): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data: message, panelClass, interval: durationMs });
  }

  closeDialog(result?: unknown): void {
    this.dialogPlace.dialogRef?.close(result);
  }

  /** Leaves the widget, whether it is a dialog or a view. */
  closeComponent(result?: unknown): void {
    if (this.dialogPlace.dialogRef) this.closeDialog(result);
    else void this.navigationService.backToParent();
  }

  /** While the pointer is over something that scrolls or zooms itself, the page around it stands still. */
  mouseEvent(event: 'enter' | 'exit'): void {
    const ids = [`outlet-perfect-scrollbar-${this.tabHeaderPageId ?? ''}`, 'no-tab-header-perfect-scrollbar'];
    const area = ids.map(id => this.#document.getElementById(id)).find(Boolean);
    area?.classList.toggle('disabled-perfect-scroll', event === 'enter');
  }

  /** The same for the finger on a phone: the carousel around does not turn its page. */
  swiperOff({ type, target }: Event): void {
    const carousel = target instanceof Element ? target.closest('.carousel') : null;
    carousel?.classList.toggle('pointer-event-none', type === 'touchstart');
  }

  setWidgetHeight(height: number): void {
    this.height = height;
  }

  toggleSettings(): void {}

  /** The maximise button stands in the window's own frame there. */
  hideMaximizeInMac(): void {
    if (this.deviceInformationService.deviceData.platform.startsWith('Mac')) this.hideMaximize = true;
  }

  /** Shows the widget full screen until Escape or `onClose` of the dialog. */
  maximiseWidget(options: Partial<MaximisedWidget> = {}): OpenWindow {
    return this.#fullScreen.open(this, { template: this.widget, ...options });
  }

  protected onInit(): void {}
  protected onChanges(_changes: SimpleChanges): void {}
  protected onViewAppear(): void {}
  /** `exgStock` holds the current symbol already; the first one has none before it. */
  protected onSymbolChange(_previous: SymbolPair | undefined, _current: SymbolPair, _event?: SymbolChange): void {}
  protected onLayoutUpdate(_state?: unknown): void {}
  protected onViewDisappear(): void {}
  protected onDestroy(): void {}

  /** Takes a subscription, or a function that ends one, of the symbol shown: it ends with the symbol or the view. */
  protected untilNextSymbol(release: TeardownLogic): void {
    this.#symbol.hold.add(release);
  }

  /** The same for what belongs to the view whatever its symbol. */
  protected untilHidden(release: TeardownLogic): void {
    this.#viewHold.add(release);
  }

  /** From `onViewAppear`: passes on what the bar of the area tells this widget, which it knows as `view`. */
  protected listenForOptions(view: WidgetTypes, take: (change: WidgetOptionChange) => void): void {
    const hear = (change: WidgetOptionChange | null) => {
      if (change?.widgetId === view && change.outletId === this.outletId) take(change);
    };
    this.untilHidden(this.notificationService.listen(NotificationTypes.onWidgetOptionChange, hear, true));
  }

  saveState({ component, values }: { readonly component: string; readonly values: unknown }): void {
    this.#savedState.save(component, values);
  }

  /** Calls `onLayoutUpdate` once, with what was saved or with the defaults, and gives the same to the caller. */
  async loadState<State>(key: string, defaults?: State): Promise<State | undefined> {
    const state = await this.#savedState.load(key, defaults);
    if (this.#stage !== 'gone') this.onLayoutUpdate(state);
    return state;
  }

  /** On phones the search is a page of its own; it leaves the chosen symbol behind for the widget. */
  listenForAppSearch(): void {
    if (!this.isMobileDevice) return;
    this.appSearchListenerSubscription?.unsubscribe();
    this.appSearchListenerSubscription = this.notificationService.listen(NotificationTypes.AppSearch, result => {
      if (result?.searcher !== this.uniqueId || this.#stage === 'hidden') return;
      this.notificationService.notify(NotificationTypes.AppSearch, null); // or it comes again with the next page
      takeFoundSymbol(this, result.data);
    });
  }

  get #stage() {
    return untracked(this.#host.stage);
  }

  #leaveView(): void {
    if (this.#stage !== 'shown') return;
    this.#host.stage.set('hidden');
    this.onViewDisappear();
    this.#letGo();
  }

  #letGo(): void {
    this.#symbol.hold.release();
    this.#viewHold.release();
  }

  #takePlace(): void {
    const { widgetId, outletId } = identifiersOf(this, this.route);
    const parent = this.#host.parent?.widget;
    this.widgetId ??= widgetId ?? parent?.widgetId;
    this.outletId ??= outletId ?? parent?.outletId;
    Object.assign(this, fieldsOfDialog(this.popupData));
  }
}
