import { Component, effect, inject, untracked } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { CarouselComponent } from '@app/widget-framework/symbol-pages/carousel.component';
import { TabBarComponent } from '@app/widget-framework/symbol-pages/tab-bar.component';
import { TabItem } from '@app/widget-framework/symbol-pages/tab-item';
import { TabLead } from '@app/widget-framework/symbol-pages/tab-lead';
import { TabPageComponent } from '@app/widget-framework/symbol-pages/tab-page.component';
import { UnknownSymbolComponent } from '@app/widget-framework/symbol-pages/unknown-symbol.component';
import { sectionPath } from './section-path';

/** The sections of the investment store as tabs, of which each customer gets those with products that are sold to him. */
@Component({
  selector: 'app-store-layout',
  imports: [CarouselComponent, RouterOutlet, TabBarComponent, UnknownSymbolComponent],
  templateUrl: '../../widget-framework/symbol-pages/tab-page.component.html',
  styleUrl: '../../widget-framework/symbol-pages/tab-page.component.scss',
  providers: [{ provide: TabLead, useExisting: StoreLayoutComponent }],
})
export class StoreLayoutComponent extends TabPageComponent {
  private readonly storeMenu = inject(StoreMenu);

  constructor() {
    super();
    // What the institution sells may be known only when the page stands already.
    effect(() => {
      this.storeMenu.pages();
      untracked(() => void this.refreshTabs());
    });
  }

  /** Whose products one list shows says nothing of the others. */
  protected override onViewAppear(): void {
    super.onViewAppear();
    const { manager: _manager, ...parameters } = this.defaultRouterParams;
    this.defaultRouterParams = parameters;
  }

  override getEntitledTabs(tabs: readonly TabItem[]): Promise<readonly TabItem[]> {
    const offered = new Map(this.storeMenu.pages().map(view => [sectionPath(view), view]));
    return Promise.resolve(tabs.filter(({ url }) => offered.has(url)));
  }
}
