/*
 * Opens one workspace for each layout whose id begins with layout- and shows them as tabs above
 * the router outlet. On creation the text in local storage goes into the preferences, is parsed
 * and becomes workspace configs, which are registered in the widget library. After that,
 * preference changes are written back to local storage. While it lives, the page also sets a flag
 * in the shared user state and puts the theme on the root element.
 */
import { Component, DOCUMENT, DestroyRef, effect, inject, input } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { LayoutId } from '@app/constants/layouts';
import { Preferences } from '@app/core/preferences/preferences';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { WidgetTypes } from '@app/config/views/widget-types';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SavedWorkspaces, readSavedWorkspaces } from '@app/widget-framework/workspace/saved-workspaces';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { WorkspaceConfig, areaWith } from '@app/widget-framework/workspace/workspace-config';
import { UserState } from '@auth/user-state';

const KEPT_WORKSPACES = 'gallery-workspaces';
const { WatchList, DetailQuote, TimeAndSales } = WidgetTypes;
/**
 * Used for each workspace without a saved entry. They all share this one object, so it must not be
 * changed in place.
 */
const start = {
  widget1: areaWith([WatchList, TimeAndSales]),
  widget2: areaWith([DetailQuote]),
  widget3: areaWith([TimeAndSales, DetailQuote]),
};

/** One workspace of each arrangement. What the user changes stays on the device. */
@Component({
  selector: 'app-workspaces-page',
  imports: [IconComponent, RouterLink, RouterLinkActive, RouterOutlet],
  template: `
    <nav class="workspace-tabs">
      @for (workspace of workspaces; track workspace.id; let index = $index) {
        <a
          class="tab"
          routerLinkActive="active"
          queryParamsHandling="preserve"
          [routerLink]="workspace.id"
          [routerLinkActiveOptions]="{ exact: false }"
        >
          <app-icon [name]="'uni-layout-' + index + ' icon--small'" />{{ workspace.config.name }}
        </a>
      }
    </nav>
    <router-outlet />
  `,
  styles: ':host { display: flex; flex-direction: column; min-width: 1200px; height: 100vh; padding-bottom: 5px; }',
})
export class WorkspacesPageComponent {
  /**
   * When the router binds inputs, a missing query parameter arrives as undefined and replaces the
   * initial value, so the transform has to supply DARK again.
   */
  readonly theme = input('DARK', { transform: (theme?: string) => theme ?? 'DARK' });

  private readonly preferenceService = inject(PreferenceService);
  private readonly root = inject(DOCUMENT).documentElement;
  private readonly userState = UserState.getInstance();

  /**
   * Field initialisers run in order, so the preference service must stay above this line. They
   * also run before the constructor body, so the stored text is loaded before saving begins.
   */
  protected readonly workspaces = this.openWorkspaces();

  constructor() {
    this.userState.enableFaceLift = true;
    // Keeps a symbol that was chosen earlier and fills in only a missing one.
    this.userState.defaultSymbol ??= { exchangeCode: 'KAD', symbolCode: 'AVRB' };
    // Reacts to a change of any preference but stores only the workspaces.
    const saving = this.preferenceService.preferencesChanged.subscribe(() => {
      localStorage.setItem(KEPT_WORKSPACES, this.preferenceService.getPrefAsString(Preferences.Workspaces));
    });
    inject(DestroyRef).onDestroy(() => {
      saving.unsubscribe();
      // The user state is a singleton that outlives the page, so the flag has to be reset here.
      this.userState.enableFaceLift = false;
    });
    effect(() => {
      // Assigning the class name replaces the whole class list, which removes the former theme.
      // LIGHT becomes theme-light.
      this.root.className = `theme-${this.theme().toLowerCase()}`;
    });
  }

  private openWorkspaces(): readonly WorkspaceConfig[] {
    const library = inject(WidgetLibraryService);
    const text = localStorage.getItem(KEPT_WORKSPACES) ?? '{}';
    this.preferenceService.setStringPref(Preferences.Workspaces, text);
    const saved = readSavedWorkspaces(text);
    // The order of the layouts decides their numbers. Inserting one in the middle would shift the
    // later names, and with them the saved entries they pick up.
    const layouts = Object.values(LayoutId).filter(id => id.startsWith('layout-'));
    const workspaces = layouts.map((layout, index) => openWorkspace(layout, index + 1, saved));
    for (const workspace of workspaces) library.updateOpenedCustomWorkspaces(workspace.id, workspace, true);
    return workspaces;
  }
}

/**
 * Saved changes are found by name, such as Workspace 3, not by id. The id joins layout and number,
 * so layout-11 as the eleventh becomes layout-11~11, which is also the path of its tab.
 */
function openWorkspace(layout: LayoutId, number: number, saved: SavedWorkspaces): WorkspaceConfig {
  const name = `Workspace ${number}`;
  const { widgets, linkedWidgets } = saved[name] ?? { widgets: start, linkedWidgets: {} };
  return { id: `${layout}~${number}`, layout, config: { name }, isLayoutTab: true, widgets, linkedWidgets };
}
