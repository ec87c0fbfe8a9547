import { inject } from '@angular/core';
import {
  RedirectFunction,
  Route,
  Router,
  Routes,
  UrlMatcher,
  mapToCanActivate,
  mapToCanActivateChild,
  mapToResolve,
} from '@angular/router';
import { AppMode } from '@app/config/app-mode';
import { LocalizationService } from '@app/core/localization/localization.service';
import { UserState } from '@auth/user-state';
import { publicRoutes } from '../public-layout/public.routes';
import { frames, isWorkstation, loadPages } from '../views/frames';
import { LanguageGuard } from './language.guard';
import { loadLateParts } from './late-parts';
import { LoginGuard } from './login.guard';
import { ModeRedirectComponent } from './mode-redirect.component';
import { ThemeResolver } from './theme.resolver';

/** One part of two letters: "/en". */
const language: UrlMatcher = segments => {
  const [lan, ...rest] = segments;
  return lan && !rest.length && /^[a-z]{2}$/i.test(lan.path) ? { consumed: segments, posParams: { lan } } : null;
};

/** An address behind a word that chooses the application mode, or only used to. */
function behind(path: string, mode?: AppMode) {
  return { path, children: [{ path: '**', component: ModeRedirectComponent, data: { mode } }] };
}

/** For addresses that lead nowhere: a signed-in user comes to his first screen. */
const firstPage: RedirectFunction = ({ queryParams }) =>
  inject(Router).createUrlTree([UserState.getInstance().isAuthenticated ? 'secure' : 'login'], { queryParams });

const secure = {
  path: 'secure',
  canActivate: mapToCanActivate([LoginGuard]),
  canActivateChild: mapToCanActivateChild([LoginGuard]),
  resolve: { theme: mapToResolve(ThemeResolver), lateParts: loadLateParts },
} satisfies Route;

export const appRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    redirectTo: () => inject(LocalizationService).activeLanguageCode.toLowerCase(),
  },
  { matcher: language, canActivate: mapToCanActivate([LanguageGuard]), children: [] },
  ...publicRoutes,
  {
    path: 'external-page-loader',
    loadComponent: () => import('./inline-frame-page.component').then(file => file.InlineFramePageComponent),
  },
  // The page of the card payment leads back here.
  { path: 'knet', resolve: { leaving: 'knetResolver' }, children: [] },
  behind('web', AppMode.WEB),
  behind('mob', AppMode.MOBILE),
  behind('desktop'),
  behind('mobile'),
  { path: 'one-stop-trade', redirectTo: 'secure/one-stop-trade' },
  { ...secure, canMatch: [isWorkstation], loadComponent: frames.workstation, loadChildren: loadPages },
  { ...secure, loadComponent: frames.classic, loadChildren: loadPages },
  { path: '**', redirectTo: firstPage },
];
