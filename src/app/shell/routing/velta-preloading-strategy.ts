import { Injectable, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { Observable, of } from 'rxjs';
import { LoggerService } from '@app/core/logging/logger.service';

/** Loads features ahead of their first use where the route asks for it by `preload` in its data. */
@Injectable({ providedIn: 'root' })
export class VeltaPreloadingStrategy implements PreloadingStrategy {
  readonly preloadedModules: string[] = [];

  private readonly loggerService = inject(LoggerService);

  preload({ data, path = '' }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!data?.['preload']) return of(null);
    this.preloadedModules.push(path);
    this.loggerService.logDebug(`Preloaded: ${path}`, 'VeltaPreloadingStrategy');
    return load();
  }
}
