import { Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Subscription } from 'rxjs';
import { MenuItem, RibbonTab } from '@app/config/views/menu-item';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { SessionEndService } from '../events/session-end.service';
import { primaryPath } from './addresses';

/** An entry of a frame's own copy of the menus, which carries the mark. */
type Markable = MenuItem & { active?: boolean };

/** Marks the entry of the page shown; the result is announced as `MenuItemChanged`. */
type Reaction = (page: string) => MenuItem | MenuItem['id'] | undefined;

/** Marks the menu entry whose page is shown, after each navigation. */
@Injectable({ providedIn: 'root' })
export class MenuActivation {
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);

  private readonly reactions = new Map<string, Subscription>();
  private readonly changes = signal(0);
  private lastActiveMenuItem: Markable | undefined;
  private lastActiveMenuSubItem: Markable | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      for (const reaction of this.reactions.values()) reaction.unsubscribe();
      this.reactions.clear();
      this.lastActiveMenuItem = this.lastActiveMenuSubItem = undefined;
    });
  }

  /** Whether the entry carries the mark, for templates: they follow it. */
  isActive(item: MenuItem): boolean {
    this.changes();
    return item.active === true;
  }

  /** A plain list. `activeItem` is the entry that is marked already. */
  setMenuItemsForActivation(items: readonly MenuItem[], activeItem?: MenuItem): void {
    if (activeItem) this.lastActiveMenuItem = activeItem;
    const reaction: Reaction = page => {
      const match = items.find(item => leadsTo(item, page));
      mark(this.lastActiveMenuItem, false);
      if (match) for (const item of items) mark(item, item === match);
      this.lastActiveMenuItem = match ?? this.lastActiveMenuItem;
      return undefined;
    };
    this.react('items', reaction, !activeItem);
  }

  /** A list in which groups hold the entries. A group whose entry gets the mark is announced. */
  setMenuItemsForActivationEx(items: readonly MenuItem[]): void {
    this.react('groups', page => {
      const isShown = (entry: MenuItem) => leadsTo(entry, page);
      const item = items.find(entry => entry.subItems?.some(isShown) ?? isShown(entry));
      const subItem = item?.subItems?.find(isShown);
      mark(this.lastActiveMenuItem, false);
      this.markSubItem(subItem);
      if (!subItem) mark(item, true);
      this.lastActiveMenuItem = item;
      return subItem && item;
    });
  }

  /** The tabs of the ribbon. The tab whose button gets the mark is announced by its id. */
  setRibbonMenuItemForActivation(tabs: readonly RibbonTab[]): void {
    this.react('ribbon', page => {
      const buttons = tabs.flatMap(tab => buttonsOf(tab).map(button => ({ tab, button })));
      const match = buttons.findLast(({ button }) => leadsTo(button, page));
      this.markSubItem(match?.button);
      return match?.tab.id;
    });
  }

  private markSubItem(subItem: Markable | undefined): void {
    mark(this.lastActiveMenuSubItem, false);
    mark(subItem, true);
    this.lastActiveMenuSubItem = subItem;
  }

  /** A menu that is made again replaces its earlier reaction. The page shown already gets its mark at once. */
  private react(kind: string, reaction: Reaction, marksNow = true): void {
    this.reactions.get(kind)?.unsubscribe();
    const run = (address: string) => {
      const changed = reaction(primaryPath(address));
      this.changes.update(count => count + 1);
      return changed;
    };
    if (marksNow) run(this.router.url);
    const navigations = this.router.events.subscribe(event => {
      if (!(event instanceof NavigationEnd)) return;
      const changed = run(event.urlAfterRedirects);
      if (changed) this.notificationService.notify(NotificationTypes.MenuItemChanged, changed);
    });
    this.reactions.set(kind, navigations);
  }
}

function leadsTo({ config }: MenuItem, page: string): boolean {
  return !!config.url && page.startsWith(config.url);
}

function mark(item: Markable | undefined, active: boolean): void {
  if (item) item.active = active;
}

function buttonsOf({ menuItems = [] }: RibbonTab): readonly MenuItem[] {
  return menuItems.flatMap(group => ('menuGroup' in group ? group.menuGroup : group));
}
