import { Subscription, fromEvent } from 'rxjs';

/** Pixels, or how many pages. */
const STEPS: Readonly<Record<string, { readonly pixels?: number; readonly pages?: number }>> = {
  ArrowUp: { pixels: -40 },
  ArrowDown: { pixels: 40 },
  PageUp: { pages: -0.9 },
  PageDown: { pages: 0.9 },
};
const USES_KEYS = 'input, textarea, select, [contenteditable], [role=combobox], [role=grid] *, [role^=menu]';

/**
 * Keys scroll what the focus is in. On arrival it is around the part of the page that scrolls, on a button often beside
 * it: then they scroll the nearest part, or who has no mouse would never read the rest.
 */
export function scrollByKeys(document: Document): Subscription {
  return fromEvent<KeyboardEvent>(document, 'keydown').subscribe(event => {
    const { key, target, defaultPrevented, ctrlKey, altKey, metaKey, shiftKey } = event;
    const step = STEPS[key];
    if (!step || defaultPrevented || ctrlKey || altKey || metaKey || shiftKey) return;
    if (!(target instanceof Element) || target.matches(USES_KEYS)) return;
    const part = partBeside(target);
    part?.scrollBy({ top: step.pixels ?? (step.pages ?? 0) * part.clientHeight });
  });
}

/** None where the browser itself scrolls. */
function partBeside(target: Element): Element | undefined {
  for (let around: Element | null = target; around; around = around.parentElement) {
    if (canScroll(around)) return undefined;
    const part = [...around.querySelectorAll('*')].find(canScroll);
    if (part) return part;
  }
  return undefined;
}

function canScroll(element: Element): boolean {
  if (element.scrollHeight <= element.clientHeight + 1) return false;
  return /auto|scroll/.test(getComputedStyle(element).overflowY) && !element.closest('[inert]');
}
