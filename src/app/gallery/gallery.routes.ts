import { Routes } from '@angular/router';

/** Angular's own mark of a development build; optimized builds replace it by `false` and drop what hangs on it. */
declare const ngDevMode: unknown;

export const galleryRoutes: Routes = ngDevMode
  ? [{ path: 'gallery', loadComponent: () => import('./gallery.component').then(file => file.GalleryComponent) }]
  : [];
