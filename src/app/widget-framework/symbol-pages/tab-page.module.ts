/*
 * Gathers the standalone tab pages, the tab bar, the symbol search and the directives used around
 * them in one NgModule, so that a single import makes them usable in a template.
 */
import { NgModule } from '@angular/core';
import { DomChangeDirective } from '../dom-change/dom-change.directive';
import { WidgetSymbolSearchComponent } from '../symbol-search-field/widget-symbol-search.component';
import { DynamicTabContentDirective } from './dynamic-tab-content.directive';
import { EntitledTabPageComponent } from './entitled-tab-page.component';
import { SymbolTabsComponent } from './symbol-tabs.component';
import { TabBarComponent } from './tab-bar.component';
import { TabPageComponent } from './tab-page.component';
import { TabWidgetContainerDirective } from './tab-widget-container.directive';
import { UsStockHeaderPageComponent } from './us-stock-header-page.component';
import { UsStockTabPageComponent } from './us-stock-tab-page.component';

/**
 * One array serves as both imports and exports, so a part added here also reaches whoever imports
 * the module. Nothing is declared, so each part has to be standalone.
 */
const parts = [
  ...[TabPageComponent, SymbolTabsComponent, EntitledTabPageComponent, UsStockTabPageComponent],
  ...[UsStockHeaderPageComponent, TabBarComponent, WidgetSymbolSearchComponent],
  ...[DomChangeDirective, DynamicTabContentDirective, TabWidgetContainerDirective],
];

/** The pages of tabs and what their templates need. */
@NgModule({ imports: parts, exports: parts })
export class TabPageModule {}
