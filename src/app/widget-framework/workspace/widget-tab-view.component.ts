/*
 * Keeps the tabs of one area of a workspace: which widgets are open, which one is shown and which
 * link colour each has. The state lives in a workspace object shared with other areas, held in a
 * signal from which the tabs, the active tab and the colours are computed. Opening or switching a
 * tab first keeps the new area state and then asks the outlets service to route the widget into
 * the area; closing a hidden tab or changing a colour only keeps the state. Effects remove tabs
 * that the library gives up and follow an active tab that changes by itself.
 */
import {
  Component,
  ElementRef,
  Injector,
  Input,
  SimpleChanges,
  afterNextRender,
  computed,
  effect,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { Params } from '@angular/router';
import { Subscription } from 'rxjs';
import { VeltaWidget } from '@app/config/views/velta-widgets';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LinkColour } from '@app/constants/layouts';
import { NotificationTypes } from '@app/core/events/notification-types';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { IconComponent } from '../icon/icon.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { widgetsFor } from './widget-choice';
import { WidgetTabNavigation } from './widget-messages';
import { WidgetTabOptionsComponent } from './widget-tab-options.component';
import { AreaState, EMPTY_AREA, WorkspaceConfig, areaWith, colourOf, linkingId, withLink } from './workspace-config';
import { WorkspaceOutlets } from './workspace-outlets.service';

const MAX_TABS = 6;

/** The bar of an area: its widgets as tabs, their link colours, and the options of the one that is shown. */
@Component({
  selector: 'app-velta-widget-tab-view',
  imports: [IconButtonComponent, IconComponent, MatMenuModule, WidgetTabOptionsComponent],
  templateUrl: './widget-tab-view.component.html',
  styleUrl: './widget-tab-view.component.scss',
})
export class WidgetTabViewComponent extends BaseWidgetComponent {
  /** The workspace that is shown. */
  @Input() activeWorkspaceId = '';

  protected readonly linkingColors = [
    { id: LinkColour.Yellow, icon: 'link-2', label: 'YELLOW' },
    { id: LinkColour.Purple, icon: 'link-2', label: 'PURPLE' },
    { id: LinkColour.Orange, icon: 'link-2', label: 'ORANGE' },
    { id: LinkColour.Cyan, icon: 'link-2', label: 'CYAN' },
    { id: LinkColour.Off, icon: 'link-2-off', label: 'NOT_LINKED' },
  ];

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly outlets = inject(WorkspaceOutlets);
  private readonly viewAccess = inject(ViewAccess);
  /** One object that changes, shared with the other areas. */
  private readonly activeWSConfig = signal<WorkspaceConfig | undefined>(undefined, { equal: () => false });
  private readonly listening = new Subscription();
  /**
   * The widget the area was last led to. The effect on the active tab compares with it, so that a
   * change which `show` has already led to is not navigated twice.
   */
  private ledTo: WidgetTypes | undefined;

  /** As it is kept, also with widgets that only another version has, or that are refused at the moment. */
  private readonly area = computed(() => this.activeWSConfig()?.widgets[this.outletId ?? ''] ?? EMPTY_AREA);
  /**
   * `InitWidget` stands for an empty area and is not a tab of its own.
   */
  private readonly openedTabs = computed(() => this.area().openedTabs.filter(id => id !== WidgetTypes.InitWidget));
  /**
   * Refused widgets, and those the library does not know, are left out here but stay in the stored
   * area, so they can come back.
   */
  readonly tabs = computed(() =>
    this.openedTabs().flatMap(id =>
      this.viewAccess.isRefused(id) ? [] : (this.widgetLibraryService.getWidgetConfigsById(id) ?? []),
    ),
  );
  /**
   * Falls back to the first visible tab: if A and B are visible and the stored active tab is a
   * refused C, this gives A. With no visible tab it is `InitWidget`.
   */
  readonly activeTabId = computed(() => {
    const shown = this.tabs().map(({ id }) => id);
    return areaWith(shown, this.area().activeTab).activeTab;
  });
  readonly activeName = computed(() => {
    const active = this.tabs().find(({ id }) => id === this.activeTabId());
    return active ? this.texts[active.config.tooltip] : this.texts.ADD_WIDGET;
  });
  readonly activeIndex = computed(() => this.tabs().findIndex(({ id }) => id === this.activeTabId()));
  /** Everything that the area may hold. */
  readonly tabsList = computed(() =>
    widgetsFor(this.widgetLibraryService.getWidgetsList, this.viewAccess, this.userState, this.outletSize),
  );
  /**
   * Compares by identity, so the library must hand out the same object for a widget in its list
   * and in its lookup by id.
   */
  readonly tabsDropdownList = computed(() => this.tabsList().filter(widget => !this.tabs().includes(widget)));
  /**
   * The linking id joins widget and outlet, so the same widget can have different colours in two
   * areas. A tab without a colour gets `Off`.
   */
  readonly linkedColor = computed((): Readonly<Partial<Record<WidgetTypes, LinkColour>>> => {
    const linked = this.activeWSConfig()?.linkedWidgets ?? {};
    const colour = (id: WidgetTypes) => colourOf(linked, linkingId(id, this.outletId ?? '')) ?? LinkColour.Off;
    return Object.fromEntries(this.tabs().map(({ id }) => [id, colour(id)]));
  });
  protected readonly isMissing = computed(() => this.outlets.failed().has(this.outletId ?? ''));
  /**
   * Counts visible tabs only: five leave room for one more, six do not.
   */
  protected readonly canAdd = computed(() => this.tabsDropdownList().length > 0 && this.tabs().length < MAX_TABS);

  constructor() {
    super();
    effect(() => {
      const lost = this.tabs().filter(({ id }) => this.widgetLibraryService.checkWidgetRemoveCondition(id));
      // `removeTab` reads and writes the state; untracked, those reads do not become dependencies
      // of this effect.
      untracked(() => {
        for (const { id } of lost) this.removeTab(id);
      });
    });
    effect(() => {
      const id = this.activeTabId(); // another one when the widget has been refused since
      untracked(() => {
        if (id !== this.ledTo) this.lead(id);
      });
    });
  }

  protected override onInit(): void {
    const type = NotificationTypes.WidgetTabNavigation;
    // Both subscriptions go into `listening`, which ends them together on destroy.
    this.listening.add(this.notificationService.listen(type, request => this.takeRequest(request), true));
    this.listening.add(this.widgetLibraryService.rearranged.subscribe(() => this.loadTabsForWorkspace()));
  }

  protected override onChanges(changes: SimpleChanges): void {
    if ('activeWorkspaceId' in changes || 'outletSize' in changes) this.loadTabsForWorkspace();
  }

  protected override onDestroy(): void {
    this.listening.unsubscribe();
  }

  /** Shows a widget that is open in the area; without one the chooser. */
  onClick(tab?: VeltaWidget, parameters?: Params): void {
    // Clicking the shown tab does nothing, even when parameters are given.
    if (tab?.id === this.activeTabId()) return;
    // Without a tab the area becomes `EMPTY_AREA`, which also drops its list of open tabs.
    this.show(tab ? areaWith(this.area().openedTabs, tab.id) : EMPTY_AREA, parameters);
  }

  /** Opens a widget of the add list. */
  openNewTab(id: WidgetTypes): void {
    // Looked up in the add list, so an id that is already open or not on offer is ignored.
    const widget = this.tabsDropdownList().find(entry => entry.id === id);
    if (widget) this.openTab(widget);
  }

  /** When the widget that is shown closes, the last of the others takes its place. */
  removeTab(id: WidgetTypes): void {
    const others = this.tabs().filter(tab => tab.id !== id);
    const wasActive = id === this.activeTabId();
    // Has to precede `show` or `keep`, since `link` changes the workspace without saving it.
    this.link(id, LinkColour.Off);
    const openedTabs = this.openedTabs().filter(tab => tab !== id);
    // With A, B and C open and B shown, closing B shows C. When no tab is left, `areaWith` returns
    // the empty area.
    const area = areaWith(openedTabs, wasActive ? others.at(-1)?.id : this.activeTabId());
    if (wasActive) this.show(area);
    else this.keep(area);
  }

  protected closeTab(id: WidgetTypes): void {
    this.removeTab(id);
    this.keepFocus();
  }

  onLinkColorClicked(colour: LinkColour, id: WidgetTypes): void {
    // As long as the widget has no colour, no other one follows it to the symbol of the page.
    this.link(id, LinkColour.Off);
    if (colour !== LinkColour.Off) this.showSymbolOfPage(id);
    this.link(id, colour);
    // The area stays as it is; keeping it saves the new links and makes the computed colours run
    // again.
    this.keep(this.area());
    this.notificationService.notify(NotificationTypes.LinkedColourChanged, colour);
  }

  protected colourOf({ id }: VeltaWidget) {
    return this.linkingColors.find(colour => colour.id === this.linkedColor()[id]);
  }

  private loadTabsForWorkspace(): void {
    const { openedCustomWorkspaces, getActiveWorkspaceConfig } = this.widgetLibraryService;
    this.activeWSConfig.set(openedCustomWorkspaces.get(this.activeWorkspaceId) ?? getActiveWorkspaceConfig);
    // Leads even if the active tab has the same id as before, which the effect would skip.
    this.lead(this.activeTabId());
  }

  private takeRequest(request: WidgetTabNavigation | null): void {
    if (!request || request.outlet !== this.outletId) return;
    this.openTab(request.widgetConfig);
    this.keepFocus();
  }

  /** The button that had it is gone, with its tab or with the chooser. */
  private keepFocus(): void {
    const stay = () => this.element.querySelector<HTMLElement>('.active > .area-tab__name, button')?.focus();
    // The new tab is not in the DOM until the next render. The injector is passed because this
    // runs outside an injection context.
    afterNextRender(stay, { injector: this.injector });
  }

  private openTab(widget: VeltaWidget): void {
    // A widget that is already open is only brought forward; a new one goes to the end of the
    // tabs.
    if (this.tabs().includes(widget)) this.onClick(widget);
    else this.show(areaWith([...this.openedTabs(), widget.id], widget.id));
  }

  private show(area: AreaState, parameters?: Params): void {
    // Comes first, because `activeTabId` is computed from what is kept.
    this.keep(area);
    this.lead(this.activeTabId(), parameters);
  }

  private lead(id: WidgetTypes, parameters?: Params): void {
    const widget = this.widgetLibraryService.getWidgetConfigsById(id);
    this.ledTo = id;
    if (widget && this.outletId) this.outlets.show(this.outletId, widget.config.url, parameters);
  }

  /**
   * Replaces the record of areas but sets the same workspace object again. The signal treats no
   * two values as equal, so its readers still update. Does nothing before a workspace is set or
   * without an outlet.
   */
  private keep(area: AreaState): void {
    const workspace = this.activeWSConfig();
    if (!workspace || !this.outletId) return;
    workspace.widgets = { ...workspace.widgets, [this.outletId]: area };
    this.activeWSConfig.set(workspace);
    this.widgetLibraryService.updateCustomWSConfigs(workspace);
  }

  /**
   * Sends the default symbol to this one widget in this one area; without a default symbol nothing
   * is sent.
   */
  private showSymbolOfPage(widgetId: WidgetTypes): void {
    const { outletId, userState } = this;
    if (!outletId || !userState.defaultSymbol) return;
    const { exchangeCode, symbolCode } = userState.defaultSymbol;
    this.notificationService.notify(NotificationTypes.SymbolChange, { exchangeCode, symbolCode, widgetId, outletId });
  }

  /**
   * Writes to the workspace without setting the signal or saving, so every caller has to go on to
   * `keep` or `show`.
   */
  private link(id: WidgetTypes, colour: LinkColour): void {
    const workspace = this.activeWSConfig();
    if (!workspace || !this.outletId) return;
    workspace.linkedWidgets = withLink(workspace.linkedWidgets, linkingId(id, this.outletId), colour);
  }
}
