/*
 * Shows a header, a tab bar and the component of the active tab, which is created in code and not
 * by a route. A click only changes the chosen id; from there an effect takes the old component
 * away and creates the new one. Tabs come from the route's snapshot, so they are read once per
 * page.
 */
import { Component, ComponentRef, Type, computed, effect, signal, untracked, viewChild } from '@angular/core';
import { SizedLayoutComponent } from '../layouts/sized-layout.component';
import { DynamicTabContentDirective } from './dynamic-tab-content.directive';
import { TabBarComponent } from './tab-bar.component';
import { TabItem } from './tab-item';
import { UsStockHeaderPageComponent } from './us-stock-header-page.component';

/** A tab that is no route: the page itself creates its component. */
export interface ComponentTab extends Pick<TabItem, 'id' | 'label' | 'enableNewChip'> {
  readonly component: Type<object>;
  /** Fields of the component. */
  readonly data?: object;
}

/** The page of a stock of the United States; its route names the tabs. */
@Component({
  selector: 'app-us-stock-tab-page',
  imports: [DynamicTabContentDirective, TabBarComponent, UsStockHeaderPageComponent],
  template: `
    <app-us-stock-header-page [widgetId]="widgetId" [outletId]="outletId" />
    <app-tab-bar [tabs]="tabs" [activeTab]="activeTab()" (selected)="onClick($event.id)" />
    <div class="content"><ng-container appDynamicTabContent /></div>
  `,
  styles: `
    :host {
      height: 100%;
    }
    .content {
      display: flex;
      flex: 1 1 0;
      flex-direction: column;
      min-height: 0;
      overflow: hidden auto;
    }
  `,
})
export class UsStockTabPageComponent extends SizedLayoutComponent {
  override addCardChild = true;

  readonly tabs = (this.route.snapshot.data['tabs'] as readonly ComponentTab[] | undefined) ?? [];
  /**
   * Starts on the first tab. With no tabs it is undefined, no tab matches and the content stays
   * empty.
   */
  private readonly chosenId = signal(this.tabs[0]?.id);
  protected readonly activeTab = computed(() => this.tabs.find(({ id }) => id === this.chosenId()));
  private readonly place = viewChild.required(DynamicTabContentDirective);

  constructor() {
    super();
    effect(() => {
      const tab = this.activeTab();
      const { viewContainerRef } = this.place();
      // What a new component reads while it is created must not become a dependency of this
      // effect, or its changes would build the tab again.
      untracked(() => {
        // Reported before clear() destroys the component.
        if (viewContainerRef.length) this.onDeactivate(1);
        viewContainerRef.clear();
        if (tab) this.show(tab, viewContainerRef.createComponent(tab.component));
      });
    });
  }

  onClick(id: ComponentTab['id']): void {
    this.chosenId.set(id);
  }

  private show({ data }: ComponentTab, { instance }: ComponentRef<object>): void {
    // The constructor has already run and cannot see these values, but they are in place before
    // the activation.
    Object.assign(instance, data);
    this.onActivate(instance, 1);
  }
}
