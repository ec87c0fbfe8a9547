import { inject } from '@angular/core';
import { Route, Routes } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { EntitledTabPageComponent } from '@app/widget-framework/symbol-pages/entitled-tab-page.component';
import { TabRoute, tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';

const deposit: TabRoute = {
  url: 'deposit',
  label: 'DEPOSIT',
  loadComponent: () => import('../deposit/deposit.component').then(file => file.DepositComponent),
};
const withdrawal: TabRoute = {
  url: 'withdraw',
  label: 'WITHDRAW',
  loadComponent: () => import('../withdrawal/withdrawal.component').then(file => file.WithdrawalComponent),
};
const history: TabRoute = {
  url: 'history',
  label: 'HISTORY',
  loadComponent: () => import('../requests/cash-requests.component').then(file => file.CashRequestsComponent),
};

function tabPage(path: string): Route {
  const tabs = tabRoutes([deposit, withdrawal, history], undefined, { widgetId: WidgetTypes.TradeRequests });
  return { path, component: EntitledTabPageComponent, ...tabs };
}

/** The tabs of the customer's requests. */
export const tradeRequestRoutes: Routes = [
  tabPage('requests'),
  tabPage('requests-mob'),
  { path: '**', redirectTo: () => (inject(DeviceInformationService).isMobileDevice ? 'requests-mob' : 'requests') },
];
