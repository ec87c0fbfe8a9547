import { textOf } from '@protocol/json';
import { safeAddress } from '@app/core/navigation/addresses';

const TAG = /<[^>]+>/g;
const HANDLER = /\son\w+\s*=/gi;

/**
 * The markup of a text from outside. Its links open in a new window, and pictures without an address of their own, which
 * would be looked for here, are left out. Nothing in it runs or loads here.
 */
export function withLinksInNewWindow(markup: unknown): string {
  const { body } = new DOMParser().parseFromString(withoutHandlers(textOf(markup)), 'text/html');
  for (const link of body.querySelectorAll('a')) link.setAttribute('target', '_blank'); // those in a drawing have no such property
  for (const picture of body.querySelectorAll('img')) if (!safeAddress(picture.getAttribute('src'))) picture.remove();
  return body.innerHTML;
}

/** The sanitiser drops them anyway. But browsers report a handler as soon as they read it, although it never runs. */
function withoutHandlers(markup: string): string {
  return markup.replace(TAG, tag => tag.replace(HANDLER, ' data-handler='));
}
