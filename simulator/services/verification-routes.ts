/*
 * Serves the page that redeems a confirmation link, and adds the contacts to the saved state. The
 * query carries the user in `k1`, the code in `k2`, the contact in `k3` and the kind in `type`.
 */
import { choicePage } from '../server/choice-page';
import type { Environment } from '../server/environment';
import type { HttpRoute } from '../server/routes';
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
        // Whatever is not exactly "2" counts as a mail address, a missing `type` included.
        const kind = value('type') === String(ContactKind.Mobile) ? ContactKind.Mobile : ContactKind.Email;
        if (!access.contacts.confirm(value('k1'), kind, value('k3'), value('k2'))) {
          return choicePage({
            status: 400,
            title: 'This link is not valid',
            text: 'It was used before or is too old. Ask for a new one in the application.',
          });
        }
        // Reached only after a confirmation, since a refused link adds nothing to the confirmed
        // contacts.
        state.changed();
        return choicePage({ title: 'Thank you', text: 'Your contact details are confirmed. You can close this page.' });
      },
    },
  ];
}
