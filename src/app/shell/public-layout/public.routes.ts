import { Route, Routes, mapToResolve } from '@angular/router';
import { DisconnectionPageComponent } from '../disconnection/disconnection-page.component';
import { LoginStandardInput } from '../login/login-standard-input.component';
import { isNoWayBack, isStepAwaited } from '../login/login-step.guard';
import { PasswordComplexityResolver } from '../password/password-complexity.resolver';
import { isPasswordResetDue } from '../password/password-reset.guard';
import { ThemeResolver } from '../routing/theme.resolver';
import { PublicLayoutComponent } from './public-layout.component';

/** Angular's own mark of a development build; optimized builds replace it by `false` and drop what hangs on it. */
declare const ngDevMode: unknown;

const passwordReset: Route = {
  canActivate: [isPasswordResetDue],
  resolve: { rules: mapToResolve(PasswordComplexityResolver) },
  loadComponent: () => import('../password/password-reset.component').then(file => file.PasswordResetComponent),
};

const supportRoutes: Routes = ngDevMode
  ? [
      {
        path: 'connection-settings',
        loadComponent: () =>
          import('../disconnection/connection-settings.component').then(file => file.ConnectionSettingsComponent),
      },
      {
        path: 'config',
        loadComponent: () =>
          import('../disconnection/configuration-viewer.component').then(file => file.ConfigurationViewerComponent),
      },
    ]
  : [];

/** Every page before the login. The first one of every visit comes with the program itself, which saves a round trip. */
export const publicRoutes: Routes = [
  {
    path: 'login',
    canActivate: [isNoWayBack],
    component: PublicLayoutComponent,
    resolve: { theme: mapToResolve(ThemeResolver) },
    children: [
      { path: '', component: LoginStandardInput },
      { path: 'biometric', component: LoginStandardInput },
      { path: 'loading', component: LoginStandardInput },
      {
        path: 'oneTimePassword',
        canActivate: [isStepAwaited],
        loadComponent: () => import('../login/one-time-password.component').then(file => file.OneTimePasswordComponent),
      },
      { path: 'password-reset', ...passwordReset },
      { path: 'firstTimePassword', ...passwordReset },
      {
        path: 'forgot-password',
        loadComponent: () => import('../password/forgot-password.component').then(file => file.ForgotPasswordComponent),
      },
      {
        path: 'security-question',
        loadComponent: () =>
          import('../password/security-question.component').then(file => file.SecurityQuestionComponent),
      },
      {
        path: 'status',
        loadComponent: () => import('../password/status-message.component').then(file => file.StatusMessageComponent),
      },
      ...supportRoutes,
      { path: '**', redirectTo: '' },
    ],
  },
  {
    path: 'disconnected',
    component: PublicLayoutComponent,
    // It comes with the program too: without a network nothing can be loaded.
    children: [{ path: '', component: DisconnectionPageComponent }],
  },
];
