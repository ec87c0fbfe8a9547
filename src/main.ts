import './older-browsers';
import './trusted-types-policy';
import {
  ErrorHandler,
  enableProdMode,
  importProvidersFrom,
  inject,
  provideZonelessChangeDetection,
} from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import {
  provideRouter,
  withComponentInputBinding,
  withDebugTracing,
  withErrorBoundaries,
  withPreloading,
} from '@angular/router';
import { galleryRoutes } from '@app/gallery/gallery.routes';
import { AppModule } from '@app/shell/app.module';
import { RootComponent } from '@app/shell/root.component';
import { appRoutes } from '@app/shell/routing/app.routes';
import { VeltaPreloadingStrategy } from '@app/shell/routing/velta-preloading-strategy';
import { environment } from '@env/environment';

if (environment.production) enableProdMode();

bootstrapApplication(RootComponent, {
  providers: [
    provideZonelessChangeDetection(),
    provideRouter(
      [...galleryRoutes, ...appRoutes],
      // An input that the address does not name belongs to the layout around the page.
      withComponentInputBinding({ queryParams: false, unmatchedInputBehavior: 'undefinedIfStale' }),
      withPreloading(VeltaPreloadingStrategy),
      // For routes that name what stands in for them when they break.
      withErrorBoundaries({
        onError: error => {
          inject(ErrorHandler).handleError(error);
        },
      }),
      ...(environment.enableRouteTracing ? [withDebugTracing()] : []),
    ),
    importProvidersFrom(AppModule),
  ],
}).catch((error: unknown) => {
  reportError(error);
});
