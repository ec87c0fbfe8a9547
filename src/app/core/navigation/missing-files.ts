import { Subject } from 'rxjs';
import { ViewLoaders } from './view-loaders';

/** A part of the application can't be had: the line is cut, or an update has taken the file away. */
export const fileMissing = new Subject<void>();

/** The same loaders, which also tell when a file is missing. */
export function watchedLoaders(loaders: ViewLoaders): ViewLoaders {
  const watched = Object.entries(loaders).map(([view, load]) => {
    const loadAndTell = () =>
      load().catch((error: unknown) => {
        fileMissing.next();
        throw error;
      });
    return [view, loadAndTell] as const;
  });
  return Object.fromEntries(watched);
}
