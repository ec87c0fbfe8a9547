import { ActivatedRouteSnapshot } from '@angular/router';
import { ViewId } from '@app/config/views/view-list';

/** The innermost view that the routes of an address show. */
export function viewOf(route: ActivatedRouteSnapshot): ViewId | undefined {
  const below = route.firstChild && viewOf(route.firstChild);
  return below ?? (route.data['widgetId'] as ViewId | undefined);
}
