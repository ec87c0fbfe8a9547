import { Injectable, Type, inject } from '@angular/core';
import { ViewComponents } from '../navigation/view-components.service';
import { WindowSize, windowShape } from './window-sizes';
import { WindowView } from './window-types';

export interface WindowContent {
  readonly component: Type<unknown>;
  readonly data?: object;
}

/** Fetches what stands in a window. */
@Injectable({ providedIn: 'root' })
export class WindowContents {
  private readonly viewComponents = inject(ViewComponents);

  /** A component that the caller has is there at once. The user is told of a view that he has asked for in vain. */
  find(
    view: WindowView | Type<unknown>,
    data: object | undefined,
    size: WindowSize,
    isNotice: boolean,
  ): WindowContent | Promise<WindowContent | undefined> {
    if (typeof view !== 'string' && !hasTitle(data)) return { component: view, data };
    const fetch = (id: WindowView) => (isNotice ? this.viewComponents.load(id) : this.viewComponents.loadForWindow(id));
    return load(view, data, size, fetch);
  }
}

async function load(
  view: WindowView | Type<unknown>,
  data: object | undefined,
  size: WindowSize,
  fetch: (id: WindowView) => Promise<Type<unknown> | undefined>,
): Promise<WindowContent | undefined> {
  const component = typeof view === 'string' ? await fetch(view) : view;
  if (!component || !hasTitle(data)) return component && { component, data };
  const frame = await fetch('widgetPopup');
  const { height } = windowShape(size);
  return frame && { component: frame, data: { height, ...data, component } };
}

function hasTitle(data: object | undefined): boolean {
  return !!data && 'mainTitle' in data;
}
