import type { Environment } from '../server/environment';
import type { HttpAnswer, HttpRoute } from '../server/routes';
import { ContactKind } from '../sessions/contact-codes';

/** The page behind the link that confirms a mail address or a mobile number. */
export function verificationRoutes({ access, state }: Environment): HttpRoute[] {
  state.add('contacts', access.contacts);
  return [
    {
      method: 'GET',
      path: '/verifyDetails',
      answer: ({ query }) => {
        const value = (name: string) => query.get(name) ?? '';
        const kind = value('type') === String(ContactKind.Mobile) ? ContactKind.Mobile : ContactKind.Email;
        if (!access.contacts.confirm(value('k1'), kind, value('k3'), value('k2'))) {
          return page(
            400,
            'This link is not valid',
            'It was used before or is too old. Ask for a new one in the application.',
          );
        }
        state.changed();
        return page(200, 'Thank you', 'Your contact details are confirmed. You can close this page.');
      },
    },
  ];
}

function page(status: number, title: string, text: string): HttpAnswer {
  const body = `<!doctype html><html lang="en"><meta charset="utf-8"><title>${title}</title><h1>${title}</h1><p>${text}</p></html>`;
  return { status, headers: { 'Content-Type': 'text/html; charset=utf-8' }, body };
}
