import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

const ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** Resolves when no navigation is under way: another one would cancel it. */
export async function routerAtRest(router: Router): Promise<void> {
  const ends = router.events.pipe(filter(event => ENDS.some(type => event instanceof type)));
  while (router.currentNavigation()) await firstValueFrom(ends);
}
