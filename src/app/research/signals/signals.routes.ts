/*
 * Leads from the bare address to the list, whose two children fill the named outlets of the
 * dashboard; a single signal has a page of its own.
 */
import { Routes } from '@angular/router';
import { SignalFilterPanelComponent } from './signal-filter-panel.component';
import { SignalsDashboardComponent } from './signals-dashboard.component';
import { SignalsDetailsComponent } from './signals-details.component';
import { SignalsScreenerComponent } from './signals-screener.component';

/**
 * An empty path begins every address, so pathMatch 'full' is what keeps the redirect away from
 * details.
 */
export const signalsRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'list' },
  {
    path: 'list',
    component: SignalsDashboardComponent,
    data: { reuse: true },
    children: [
      { path: '', outlet: 'outlet1', component: SignalFilterPanelComponent },
      { path: '', outlet: 'outlet2', component: SignalsScreenerComponent },
    ],
  },
  { path: 'details', component: SignalsDetailsComponent },
];
