import { Routes } from '@angular/router';
import { ChartLayoutComponent } from './chart-layout.component';

/** The large chart as a page of its own. */
export const chartPageRoutes: Routes = [{ path: '', component: ChartLayoutComponent }];
