/** The markup of a text from outside whose links open in a new window. Nothing in it runs or loads here. */
export function withLinksInNewWindow(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  for (const link of body.querySelectorAll('a')) link.target = '_blank';
  return body.innerHTML;
}
