import type { HttpAnswer, HttpRequest } from './routes';

export type PageLanguage = 'ar' | 'en';

export interface ChoicePage {
  readonly status?: number;
  readonly language?: PageLanguage;
  readonly title: string;
  readonly text: string;
  /** Where the choice goes, relative to the page, with the fields that travel along. */
  readonly target?: string;
  readonly fields?: Readonly<Record<string, string>>;
  /** Value of the field `choice` and what its button says. */
  readonly choices?: readonly (readonly [value: string, label: string])[];
}

const special: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** A page outside the application, which tells its reader something or lets him choose by a button. */
export function choicePage(page: ChoicePage): HttpAnswer {
  const { status = 200, language = 'en', title, text, target = '', fields = {}, choices = [] } = page;
  const hidden = Object.entries(fields).map(
    ([name, value]) => `<input type="hidden" name="${escape(name)}" value="${escape(value)}">`,
  );
  const buttons = choices.map(([value, label]) => `<button name="choice" value="${value}">${escape(label)}</button>`);
  const body =
    `<!doctype html><html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}"><meta charset="utf-8">` +
    `<meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>${escape(title)}</title><h1>${escape(title)}</h1>` +
    `<p>${escape(text)}</p><form method="post" action="${target}">${[...hidden, ...buttons].join(' ')}</form></html>`;
  return { status, headers: { 'Content-Type': 'text/html; charset=utf-8' }, body };
}

export function languageOfPage(text: string | null | undefined): PageLanguage {
  return text === 'ar' ? 'ar' : 'en';
}

/** What a form has sent. */
export function formOf({ body }: HttpRequest): URLSearchParams {
  return new URLSearchParams(body);
}

/** Leads the browser on after a form. */
export function leadTo(address: string): HttpAnswer {
  return { status: 303, headers: { Location: address } };
}

function escape(text: string): string {
  return text.replace(/[&<>"]/g, sign => special[sign] ?? sign);
}
