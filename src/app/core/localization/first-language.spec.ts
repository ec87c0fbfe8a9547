/*
 * Ranks the sources: address, then cached language, then browser; in the last row none is on
 * offer, so AR, the first available, wins.
 */
import { chooseFirstLanguage } from './first-language';

it.each([
  [['EN', 'AR'], '/ar/login', 'EN', 'AR'],
  [['EN', 'AR'], '/login', 'AR', 'AR'],
  [['EN', 'AR'], '/login', null, 'EN'],
  [['AR'], '/en/login', 'EN', 'AR'],
])('of %o, at %s after %s the page begins in %s', (available, path, cached, language) => {
  expect(chooseFirstLanguage(available, { path, cached, browserLanguages: ['fr-FR', 'en-GB'] })).toBe(language);
});
