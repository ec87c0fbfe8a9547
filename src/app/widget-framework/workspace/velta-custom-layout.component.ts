/*
 * Fills the areas of a routed page with the content of one workspace. Both the start of the
 * component and the end of a navigation lead to `fillEmptyAreas`, which acts when the route has an
 * `id` but no child routes. A new id goes to `getLayoutConfig`, which joins the saved preference
 * with the library's configuration and then sets the layout and the sizes. `onActivate` hands
 * these sizes to the widgets as they appear, and a notification can later maximise one of them.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { Subscription } from 'rxjs';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId } from '@app/constants/layouts';
import { NotificationTypes } from '@app/core/events/notification-types';
import { Preferences } from '@app/core/preferences/preferences';
import { DataStateComponent } from '../data-state/data-state.component';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { WidgetModeComponent } from '../widget/widget-mode.component';
import { OutletSizes, outletSizesOf } from './arrangements';
import { SavedWorkspaces } from './saved-workspaces';
import { contentOf } from './starting-content';
import { WidgetOptionChange } from './widget-messages';
import { WidgetTabViewComponent } from './widget-tab-view.component';
import { AREAS, WorkspaceConfig } from './workspace-config';
import { WorkspaceOutlets } from './workspace-outlets.service';

const CATEGORY = 'VeltaCustomLayoutComponent';

/** A workspace: up to six areas, each with its tabs above the widget that is shown. */
@Component({
  selector: 'app-velta-custom-layout',
  imports: [DataStateComponent, RouterOutlet, WidgetTabViewComponent],
  templateUrl: './velta-custom-layout.component.html',
  styleUrl: './velta-custom-layout.component.scss',
  providers: [WorkspaceOutlets],
})
export class VeltaCustomLayoutComponent extends LayoutBaseComponent {
  protected readonly activeWorkspaceId = signal('');
  protected readonly layoutId = signal<LayoutId | undefined>(undefined);
  protected readonly outletSizes = signal<OutletSizes>({});
  /**
   * Follows the order of `AREAS`, not the order of the keys in `outletSizes`. An area without a
   * size is not active, so nothing is active until a layout has been set.
   */
  protected readonly activeOutlets = computed(() => AREAS.filter(outlet => outlet in this.outletSizes()));
  protected readonly outlets = inject(WorkspaceOutlets);
  /** Route data `scrollAreas`: for widgets of a fixed height. A phone scrolls the page itself. */
  protected readonly isScrolling = !!this.route.snapshot.data['scrollAreas'] && !this.isMobileDevice;

  private readonly router = inject(Router);
  /**
   * Holds the router subscription and the notification listener together, so that one
   * `unsubscribe` in `onDestroy` ends both.
   */
  private readonly listening = new Subscription();

  constructor() {
    super();
    // Subscribed at construction, so that a navigation still running when the component is created
    // is seen to its end.
    const arrivals = this.router.events.subscribe(event => {
      if (event instanceof NavigationEnd) this.fillEmptyAreas();
    });
    this.listening.add(arrivals);
  }

  /**
   * While a navigation is running, nothing is filled here: its `NavigationEnd` does that through
   * the subscription of the constructor.
   */
  protected override onInit(): void {
    const change = NotificationTypes.onWidgetOptionChange;
    this.listening.add(this.notificationService.listen(change, options => this.maximiseArea(options), true));
    // The frame may draw its page only after the navigation that led here.
    if (!this.router.currentNavigation()) this.fillEmptyAreas();
  }

  protected override onDestroy(): void {
    this.listening.unsubscribe();
  }

  override onActivate(component: object, outletNumber = 1): void {
    super.onActivate(component, outletNumber);
    // Outlet numbers start at 1 and `AREAS` at 0, so outlet 1 is `AREAS[0]`. A number beyond the
    // list gives undefined, and the size of the widget is then left as it is.
    const outlet = AREAS[outletNumber - 1];
    if (component instanceof BaseWidgetComponent && outlet) component.outletSize = this.outletSizes()[outlet];
    if (component instanceof WidgetModeComponent) component.isWidgetMode = true;
  }

  /** Lays out the workspace of a tab. */
  async getLayoutConfig(workspaceId: string): Promise<void> {
    this.outlets.clear();
    // Must be set before the first `await`. If B is opened while A still waits for the library,
    // the id is B when A resumes, and A stops before it touches the library or the signals.
    this.activeWorkspaceId.set(workspaceId);
    const library = this.widgetLibraryService;
    if (!Object.keys(this.userState.institutionLayoutConfig).length) await library.init();
    if (this.activeWorkspaceId() !== workspaceId) return; // the user has gone on to another one
    const workspace = this.findWorkspace(workspaceId);
    const { layout, widgets, linkedWidgets } = contentOf(workspace, this.readSavedWorkspaces(), library);
    // Changes the found object in place, so a workspace that is already among the opened ones
    // stays the same object there.
    Object.assign(workspace, { widgets, linkedWidgets });
    library.setActiveWorkspaceConfig = workspace;
    this.layoutId.set(layout);
    this.outletSizes.set(outletSizesOf(layout));
  }

  /** The plain address of a workspace leads to empty areas, each time. */
  private fillEmptyAreas(): void {
    // Child routes mean that the address already names what the areas show, so nothing is
    // replaced.
    const { children, paramMap } = this.route.snapshot;
    const workspaceId = paramMap.get('id');
    if (children.length || !workspaceId) return;
    if (workspaceId === this.activeWorkspaceId()) this.outlets.showAgain();
    else void this.getLayoutConfig(workspaceId);
  }

  /**
   * Looks among the opened workspaces, then at the active one, and builds an empty one if neither
   * has the id. An id with `~`, such as `layout-2~1`, counts as the user's own, and
   * `workspaceDefault` as predefined. The new object is not added to the opened workspaces.
   */
  private findWorkspace(id: string): WorkspaceConfig {
    const { getActiveWorkspaceConfig: active, openedCustomWorkspaces } = this.widgetLibraryService;
    const opened = openedCustomWorkspaces.get(id) ?? (active?.id === id ? active : undefined);
    return opened ?? { id, config: {}, isPredefinedWS: !id.includes('~'), widgets: {}, linkedWidgets: {} };
  }

  /**
   * Unreadable text is logged and treated like no text, so the workspace still opens, with what
   * `contentOf` gives it without saved data.
   */
  private readSavedWorkspaces(): SavedWorkspaces {
    const text = this.preferencesService.getPrefAsString(Preferences.Workspaces);
    if (!text) return {}; // a new user has none
    try {
      return this.widgetLibraryService.removeWidgetsFromWorkspaceOpenedTabs(text, [WidgetTypes.OptionChain]);
    } catch (error) {
      this.loggerService.logWarning('Exception in JSON parse', CATEGORY, error);
      return {};
    }
  }

  /**
   * Matches by `outletId` alone, not by `widgetId`. A message without a true `isMaximised` does
   * nothing, and a widget that is maximised already is not asked again.
   */
  private maximiseArea(options: WidgetOptionChange | null): void {
    if (!options?.isMaximised) return;
    for (const widget of this.childrenComponents) {
      const isMeant = widget instanceof BaseWidgetComponent && widget.outletId === options.outletId;
      if (isMeant && !widget.isMaximised) widget.maximiseWidget();
    }
  }
}
