import { Route } from '@angular/router';

export type BuilderPath =
  | ''
  | 'analysis'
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

/** A page is here once its screen is. */
export const builderPages: readonly BuilderPage[] = [
  {
    path: '',
    loadComponent: () =>
      import('./landing/portfolio-builder-landing.component').then(file => file.PortfolioBuilderLandingComponent),
  },
  {
    path: 'details',
    step: 3,
    loadComponent: () =>
      import('./invest/portfolio-builder-order-generation.component').then(
        file => file.PortfolioBuilderOrderGenerationComponent,
      ),
  },
];
