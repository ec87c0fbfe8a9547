import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, Routes, UrlTree } from '@angular/router';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ViewLoader, ViewLoaders } from '@app/core/navigation/view-loaders';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { HEADER_PANELS } from '@app/shell/header-bar/header-panels';
import { viewLoaders } from '@app/shell/views/view-loaders';
import { UserState } from '@auth/user-state';

const quote: ViewLoader = () => import('../workspaces/sample-quote.component').then(file => file.SampleQuoteComponent);
const samples: ViewLoaders = {
  ...Object.fromEntries((Object.keys(viewList) as ViewId[]).map(id => [id, quote])),
  [WidgetTypes.WatchList]: () =>
    import('../workspaces/sample-watchlist.component').then(file => file.SampleWatchlistComponent),
  [WidgetTypes.TimeAndSales]: () =>
    import('../workspaces/sample-clock.component').then(file => file.SampleClockComponent),
};

/** The workstation with every entry of its menus, without a brokerage: `/gallery/frame?theme=LIGHT&dir=rtl`. */
export const frameRoutes: Routes = [{ path: '', canActivate: [enterWorkstation], children: [] }];

function enterWorkstation({ queryParamMap }: ActivatedRouteSnapshot): UrlTree {
  const userState = UserState.getInstance();
  const preferenceService = inject(PreferenceService);
  Object.assign(viewLoaders, { ...samples, ...viewLoaders });
  Object.assign(inject(HEADER_PANELS), {
    market: () => import('./sample-panels.component').then(file => file.SampleMarketComponent),
    account: () => import('./sample-panels.component').then(file => file.SampleAccountComponent),
  });
  Object.assign(userState, {
    isAuthenticated: true,
    isEmailVerified: true,
    isMobileVerified: true,
    defaultSymbol: { exchangeCode: 'KAD', symbolCode: 'AVRB' },
    exchangeList: ['KAD', 'US'],
    tradableExchangeList: ['KAD', 'OPRA'],
  });
  userState.getAppInitializeStatus().next({ appInitCompleted: true });
  inject(LocalizationService).activeLanguageCode = queryParamMap.get('dir') === 'rtl' ? 'AR' : 'EN';
  preferenceService.isInitialPrefSet = true;
  preferenceService.setStringPref(Preferences.ActiveTheme, queryParamMap.get('theme') ?? 'DARK');
  return inject(Router).parseUrl(`/${viewList[WidgetTypes.WorkspaceDefault].url ?? ''}`);
}
