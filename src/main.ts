import { provideZonelessChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, withComponentInputBinding } from '@angular/router';
import { galleryRoutes } from '@app/gallery/gallery.routes';
import { RootComponent } from '@app/shell/root.component';
import { provideLook } from '@app/widget-framework/look/provide-look';

void bootstrapApplication(RootComponent, {
  providers: [
    provideZonelessChangeDetection(),
    provideRouter(galleryRoutes, withComponentInputBinding()),
    provideLook(),
  ],
});
