import { safeAddress } from '@app/core/navigation/addresses';

/**
 * The markup of a text from outside. Its links open in a new window, and pictures without an address of their own, which
 * would be looked for here, are left out. Nothing in it runs or loads here.
 */
export function withLinksInNewWindow(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  for (const link of body.querySelectorAll('a')) link.target = '_blank';
  for (const picture of body.querySelectorAll('img')) if (!safeAddress(picture.getAttribute('src'))) picture.remove();
  return body.innerHTML;
}
