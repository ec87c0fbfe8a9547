/*
 * Assigns the criteria and the results to the two outlets that the screener's layout names, both
 * under the same path.
 */
import { Routes } from '@angular/router';
import { ScreenerCriteriaComponent } from './screener-criteria.component';
import { ScreenerResultsComponent } from './screener-results.component';

export const screenerRoutes: Routes = [
  { path: '', outlet: 'outlet1', component: ScreenerCriteriaComponent },
  { path: '', outlet: 'outlet2', component: ScreenerResultsComponent },
];
