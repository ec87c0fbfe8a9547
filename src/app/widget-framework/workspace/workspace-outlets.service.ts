import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { ActivatedRoute, Params, Router } from '@angular/router';
import { LoggerService } from '@app/core/logging/logger.service';
import { routerAtRest } from '@app/core/navigation/router-at-rest';

const CATEGORY = 'WorkspaceOutlets';

/**
 * Leads the areas of a workspace to their widgets. A navigation cancels the one before it, so what several areas ask
 * for at once goes into one, and what is asked for meanwhile waits.
 */
@Injectable()
export class WorkspaceOutlets {
  /** The areas whose widget could not be loaded. */
  readonly failed = signal<ReadonlySet<string>>(new Set());

  private readonly loggerService = inject(LoggerService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly targets = new Map<string, readonly unknown[]>();
  private readonly waiting = new Set<string>();
  private isLeading = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.clear();
    });
  }

  /** Shows what has the address in an area. The parameters are those of its widget alone. */
  show(outlet: string, url: string, parameters: Params = {}): void {
    this.targets.set(outlet, [...url.split('/'), parameters]);
    this.waiting.add(outlet);
    void this.lead();
  }

  /** Shows again what the areas have held: the plain address of a workspace empties them. */
  showAgain(outlets: Iterable<string> = this.targets.keys()): void {
    for (const outlet of outlets) this.waiting.add(outlet);
    void this.lead();
  }

  /** For another workspace in the same place. */
  clear(): void {
    this.targets.clear();
    this.waiting.clear();
    this.failed.set(new Set());
  }

  private async lead(): Promise<void> {
    if (this.isLeading) return;
    this.isLeading = true;
    await Promise.resolve(); // so that the areas that are drawn together go together
    while (this.waiting.size) {
      await routerAtRest(this.router);
      const outlets = [...this.waiting];
      this.waiting.clear();
      if (outlets.length) await this.fill(outlets);
    }
    this.isLeading = false;
  }

  /** One widget that can't be loaded must not keep the others from their places. */
  private async fill(outlets: readonly string[]): Promise<void> {
    if (await this.navigate(outlets)) return;
    for (const outlet of outlets) {
      const isShown = outlets.length > 1 && (await this.navigate([outlet]));
      if (!isShown) this.failed.update(failed => new Set([...failed, outlet]));
    }
  }

  private async navigate(names: readonly string[]): Promise<boolean> {
    const outlets = Object.fromEntries(names.map(name => [name, this.targets.get(name)]));
    try {
      const isShown = await this.router.navigate([{ outlets }], {
        relativeTo: this.route,
        skipLocationChange: true,
        onSameUrlNavigation: 'reload', // an area whose widget broke has its address already
        queryParamsHandling: 'preserve',
      });
      if (!isShown && this.router.currentNavigation()) this.waitAgain(names);
    } catch (error) {
      this.loggerService.logError(`No widget for ${names.join(', ')}`, CATEGORY, error);
      return false;
    }
    this.failed.update(failed => new Set([...failed].filter(name => !names.includes(name))));
    return true;
  }

  /** Another navigation came between; it may yet be refused, and then the user is still here. */
  private waitAgain(names: readonly string[]): void {
    for (const name of names) if (this.targets.has(name)) this.waiting.add(name);
  }
}
