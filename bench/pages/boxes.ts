import { ROW_HEIGHT } from './columns';

/** A box whose content never moves its neighbours, so that a new text lays out one cell alone. */
export function addBox(parent: HTMLElement, style: Partial<CSSStyleDeclaration>): HTMLElement {
  const box = parent.appendChild(document.createElement('div'));
  Object.assign(box.style, { contain: 'strict', height: `${ROW_HEIGHT}px`, ...style });
  return box;
}
