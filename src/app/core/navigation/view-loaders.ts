import { InjectionToken, Type } from '@angular/core';
import { ViewId } from '@app/config/views/view-list';
import { ViewPart } from '@app/config/views/view-parts';

/** Loads the component of a view when it is first needed. */
export type ViewLoader = () => Promise<Type<unknown>>;

export type ViewLoaders = Readonly<Partial<Record<ViewId | ViewPart, ViewLoader>>>;

/** The views by their identifiers, for whoever shows one of another area in a dialog or within his own screen. */
export const VIEW_LOADERS = new InjectionToken<ViewLoaders>('view loaders', {
  providedIn: 'root',
  factory: () => ({}),
});
