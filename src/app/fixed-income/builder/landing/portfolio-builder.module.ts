import { NgModule, inject } from '@angular/core';
import { CanActivateFn, Route, RouterModule, Routes, createUrlTreeFromSnapshot } from '@angular/router';
import { BuilderPath } from '../builder-steps.service';
import { InvestmentDataService } from '../investment-data.service';
import { PortfolioBuilderProgressComponent } from './portfolio-builder-progress.component';

interface BuilderPage {
  readonly path: BuilderPath;
  readonly loadComponent: Route['loadComponent'];
  /** Its place among the steps; the landing page comes before them. */
  readonly step?: number;
}

const FIRST_STEP_WITH_DRAFT = 2;

const pages: readonly BuilderPage[] = [
  {
    path: '',
    loadComponent: () =>
      import('./portfolio-builder-landing.component').then(file => file.PortfolioBuilderLandingComponent),
  },
  {
    path: 'details',
    step: 3,
    loadComponent: () =>
      import('../invest/portfolio-builder-order-generation.component').then(
        file => file.PortfolioBuilderOrderGenerationComponent,
      ),
  },
];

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
  return {
    path,
    pathMatch: 'full',
    canActivate: step && step >= FIRST_STEP_WITH_DRAFT ? [needsDraft] : [],
    children: [{ path: '', outlet: 'content', loadComponent }, ...(step ? [progress] : [])],
  };
}

const routes: Routes = [...pages.map(pageRoute), { path: '**', redirectTo: '' }];

/** What the address of the portfolio builder brings. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PortfolioBuilderModule {}
