import { Route } from '@angular/router';

export type BuilderPath =
  | ''
  | 'analysis'
  | 'own'
  | 'universe'
  | 'sharia/universe'
  | 'conventional/expected-performance'
  | 'sharia/expected-performance'
  | 'details';

export interface BuilderPage {
  readonly path: BuilderPath;
  readonly loadComponent: Route['loadComponent'];
  /** Its place among the steps; the landing page comes before them. */
  readonly step?: number;
}

const loadAnalysis: Route['loadComponent'] = () =>
  import('./compose/portfolio-analysis.component').then(file => file.PortfolioBuilderPortfolioAnalysisComponent);

const loadExpectedPerformance: Route['loadComponent'] = () =>
  import('./compose/expected-performance.component').then(file => file.PortfolioBuilderExpectedPerformanceComponent);

/** A page is here once its screen is. */
export const builderPages: readonly BuilderPage[] = [
  {
    path: '',
    loadComponent: () =>
      import('./landing/portfolio-builder-landing.component').then(file => file.PortfolioBuilderLandingComponent),
  },
  { path: 'analysis', step: 1, loadComponent: loadAnalysis },
  // Who has bought one has no steps before him.
  { path: 'own', loadComponent: loadAnalysis },
  {
    path: 'universe',
    step: 1,
    loadComponent: () =>
      import('./compose/portfolio-builder-universe.component').then(file => file.PortfolioBuilderUniverseComponent),
  },
  {
    path: 'sharia/universe',
    step: 1,
    loadComponent: () =>
      import('./compose/sharia-investment-universe.component').then(file => file.ShariaInvestmentUniverseComponent),
  },
  { path: 'conventional/expected-performance', step: 2, loadComponent: loadExpectedPerformance },
  { path: 'sharia/expected-performance', step: 2, loadComponent: loadExpectedPerformance },
  {
    path: 'details',
    step: 3,
    loadComponent: () =>
      import('./invest/portfolio-builder-order-generation.component').then(
        file => file.PortfolioBuilderOrderGenerationComponent,
      ),
  },
];
