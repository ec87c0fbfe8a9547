/*
 * Builds the routes for the customer's cash requests. One list of tabs is put together from the
 * configuration and served under two paths, and the wildcard picks between them by device. The
 * screens are reached by dynamic imports, so building the routes loads none of them.
 */
import { inject } from '@angular/core';
import { Route, Routes } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { EntitledTabPageComponent } from '@app/widget-framework/symbol-pages/entitled-tab-page.component';
import { TabRoute, tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { CashTransferConfigResolver } from '../transfer/cash-transfer-config.resolver';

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
const cardPayment: TabRoute = {
  url: 'card-payment',
  label: 'CARD_PAYMENT',
  loadComponent: () => import('../card-payment/knet-payment.component').then(file => file.KnetPaymentComponent),
};
const transfer: TabRoute = {
  url: 'currency-conversion',
  label: 'TRANSFER',
  resolve: { configuration: CashTransferConfigResolver },
  loadComponent: () => import('../transfer/cash-transfer.component').then(file => file.CashTransferComponent),
};
const history: TabRoute = {
  url: 'history',
  label: 'HISTORY',
  loadComponent: () => import('../requests/cash-requests.component').then(file => file.CashRequestsComponent),
};
/**
 * The address comes from the enum, where the other tabs have literals: changing the enum's value
 * moves this page.
 */
const recurring: TabRoute = {
  url: WidgetTypes.RecurringPayments,
  label: 'RECURRING_PAYMENTS',
  loadComponent: () =>
    import('../recurring/recurring-payments.component').then(file => file.RecurringPaymentsComponent),
};

/**
 * What `tabRoutes` returns is spread last, so a `path` or `component` in it would replace the ones
 * given here.
 */
function tabPage(path: string, tabs: readonly TabRoute[]): Route {
  return {
    path,
    component: EntitledTabPageComponent,
    ...tabRoutes(tabs, undefined, { widgetId: WidgetTypes.TradeRequests }),
  };
}

/** The tabs of the customer's requests; not every institution takes cards. */
export async function tradeRequestRoutes(configService: ConfigService): Promise<Routes> {
  // The routes exist only after this answer. Without an entry or its `paymentUrl` the card tab is
  // left out, and the other five keep their order.
  const network = await configService.getConfigVal('utilityService', 'knet');
  const tabs = [deposit, withdrawal, ...(network?.paymentUrl ? [cardPayment] : []), transfer, history, recurring];
  // The wildcard has to stay last, because the router takes the first route that matches. Its
  // target is a function, so `inject` runs during the navigation and the device is asked then.
  return [
    tabPage('requests', tabs),
    tabPage('requests-mob', tabs),
    { path: '**', redirectTo: () => (inject(DeviceInformationService).isMobileDevice ? 'requests-mob' : 'requests') },
  ];
}
