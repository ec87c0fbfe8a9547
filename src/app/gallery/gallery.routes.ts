import { Routes } from '@angular/router';
import { loadLateParts } from '@app/shell/routing/late-parts';

/** Angular's own mark of a development build; optimized builds replace it by `false` and drop what hangs on it. */
declare const ngDevMode: unknown;

export const galleryRoutes: Routes = ngDevMode
  ? [
      {
        path: 'gallery/document',
        loadComponent: () =>
          import('@app/widget-framework/small-screens/pdf-viewer.component').then(file => file.PdfViewerComponent),
      },
      {
        path: 'gallery/symbol',
        resolve: { lateParts: loadLateParts },
        loadChildren: () => import('./symbol-page/symbol-page.routes').then(file => file.symbolPageRoutes),
      },
      {
        path: 'gallery/frame',
        loadChildren: () => import('./frame/frame.routes').then(file => file.frameRoutes),
      },
      {
        path: 'gallery',
        resolve: { lateParts: loadLateParts },
        loadComponent: () => import('./gallery.component').then(file => file.GalleryComponent),
      },
    ]
  : [];
