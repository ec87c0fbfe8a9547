const entities: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** Until the cleaner is here, markup is shown as the text that it is. */
let clean = (markup: string): string => markup.replace(/[&<>"]/g, character => entities[character] ?? '');

export function cleanMarkup(markup: string): string {
  return clean(markup);
}

/** The pages before the login write no markup, so the cleaner comes with the first page that may. */
export async function loadMarkupCleaner(): Promise<void> {
  const { default: DOMPurify } = await import('dompurify');
  clean = markup => DOMPurify.sanitize(markup);
}
