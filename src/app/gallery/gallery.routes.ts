import { Routes } from '@angular/router';

/** Angular's own mark of a development build; optimized builds replace it by `false` and drop what hangs on it. */
declare const ngDevMode: unknown;

export const galleryRoutes: Routes = ngDevMode
  ? [
      {
        path: 'gallery/symbol',
        loadChildren: () => import('./symbol-page/symbol-page.routes').then(file => file.symbolPageRoutes),
      },
      { path: 'gallery', loadComponent: () => import('./gallery.component').then(file => file.GalleryComponent) },
    ]
  : [];
