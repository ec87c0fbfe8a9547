/*
 * Makes the routes of the builder from `builderPages` and hands them to the router through the
 * `ROUTES` token. Each page fills the `content` outlet of the layout, and a page that is a step
 * fills `progress` as well.
 */
import { NgModule, inject } from '@angular/core';
import { CanActivateFn, ROUTES, Route, Routes, createUrlTreeFromSnapshot } from '@angular/router';
import { BuilderPage, builderPages } from '../builder-pages';
import { InvestmentDataService } from '../investment-data.service';
import { PortfolioBuilderProgressComponent } from './portfolio-builder-progress.component';

const FIRST_STEP_WITH_DRAFT = 2;

/**
 * Returning a URL tree instead of false makes the router redirect to the start of the builder.
 */
const needsDraft: CanActivateFn = route =>
  !!inject(InvestmentDataService).hpCreateResponseData ||
  createUrlTreeFromSnapshot(route, ['/secure/investment-portfolio-builder']);

function pageRoute({ path, loadComponent, step }: BuilderPage): Route {
  const progress = {
    path: '',
    outlet: 'progress',
    component: PortfolioBuilderProgressComponent,
    data: { status: step },
  };
  // A page without a step gets neither guard nor progress, step 1 gets progress only, and step 2
  // gets both.
  return {
    path,
    pathMatch: 'full',
    canActivate: step && step >= FIRST_STEP_WITH_DRAFT ? [needsDraft] : [],
    children: [{ path: '', outlet: 'content', loadComponent }, ...(step ? [progress] : [])],
  };
}

/**
 * The router takes the first match, so the wildcard has to stay last.
 */
const routes: Routes = [...builderPages.map(pageRoute), { path: '**', redirectTo: '' }];

/** What the address of the portfolio builder brings. */
@NgModule({ providers: [{ provide: ROUTES, useValue: routes, multi: true }] })
export class PortfolioBuilderModule {}
