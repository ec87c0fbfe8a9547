import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router, Routes, UrlTree } from '@angular/router';
import { ViewId, viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ViewLoader } from '@app/core/navigation/view-loaders';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { viewLoaders } from '@app/shell/views/view-loaders';
import { UserState } from '@auth/user-state';

const sample: ViewLoader = () => import('../sections/sample-widget.component').then(file => file.SampleWidgetComponent);

/**
 * The workstation without a brokerage, and with a sample in place of each screen that it doesn't have yet:
 * `/gallery/frame?theme=LIGHT&dir=rtl`.
 */
export const frameRoutes: Routes = [{ path: '', canActivate: [enterWorkstation], children: [] }];

function enterWorkstation({ queryParamMap }: ActivatedRouteSnapshot): UrlTree {
  const userState = UserState.getInstance();
  const preferenceService = inject(PreferenceService);
  const samples = Object.fromEntries((Object.keys(viewList) as ViewId[]).map(id => [id, sample]));
  Object.assign(viewLoaders, { ...samples, ...viewLoaders });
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
