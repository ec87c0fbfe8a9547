import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { SessionEndService } from '@app/core/events/session-end.service';

/** Knows which entries of the browser's history were left by whoever was logged in before. */
@Injectable({ providedIn: 'root' })
export class FormerPages {
  private readonly router = inject(Router);

  private latest = this.router.currentNavigation()?.id ?? 0;
  private lastOfFormerUser = 0;
  /** The navigation that made the entry to which the running one comes back. */
  private restored = Infinity;

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => {
      if (!(event instanceof NavigationStart)) return;
      this.latest = event.id;
      this.restored = event.restoredState?.navigationId ?? Infinity;
    });
    inject(SessionEndService).onEnd(() => {
      this.lastOfFormerUser = this.latest;
    });
  }

  /** The running navigation comes back to one of them. */
  isWayBack(): boolean {
    return this.restored <= this.lastOfFormerUser;
  }
}
