/*
 * Bundles the screens of the store into one module, which passes on what it imports.
 */
import { NgModule } from '@angular/core';
import { StoreWatchlistPageComponent } from './lists/store-watchlist-page.component';
import { StoreProvidersComponent } from './lists/store-providers.component';
import { StoreOverviewComponent } from './overview/store-overview.component';
import { StoreFaqComponent } from './page/store-faq.component';
import { LayoutStoreProfileComponent } from './profile/layout-store-profile.component';
import { QuestionnaireModule } from './questionnaire/questionnaire.module';

/**
 * One list serves as imports and exports, so a screen added here reaches the users of the module
 * at once; QuestionnaireModule passes on its own exports in the same way.
 */
const screens = [
  LayoutStoreProfileComponent,
  QuestionnaireModule,
  StoreFaqComponent,
  StoreOverviewComponent,
  StoreProvidersComponent,
  StoreWatchlistPageComponent,
];

/** The investment store, for who wants all of it. Routes load each screen by itself. */
@NgModule({ imports: screens, exports: screens })
export class CorvaneStoreWidgetsModule {}
