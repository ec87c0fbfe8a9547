/*
 * Checks which agreements a profile still needs and which of its exchanges can't be had here. Each
 * case gives a profile's levels and the two expected lists as text joined by spaces.
 */
import { findProfileNeeds } from './profile-needs';

/**
 * GLF needs no signature, SND needs one even for late prices, and STFX has its agreement behind a
 * link.
 */
const packaged = [
  { exchange: 'NSDQ', agreementRequiredRealTime: 1 },
  { exchange: 'GLF', agreementRequiredRealTime: 0 },
  { exchange: 'SND', agreementRequiredDelayed: 1 },
  { exchange: 'STFX', agreementRequiredRealTime: 1, agreementLink: 'https://market.example/terms' },
];

it.each([
  ['what is signed', { NYSE: 1 }, '', ''],
  ['what needs no signature', { GLF: 2, NSDQ: 0 }, '', ''],
  ['real-time prices that need one', { NSDQ: 1, GLF: 1 }, 'NSDQ', ''],
  ['late prices that need one, and what is in no package', { SND: 0, OPRA: 1 }, '', 'SND OPRA'],
  ['what is signed elsewhere', { STFX: 1 }, '', 'STFX'],
])('finds in a profile %s', (_name, levels, needed, unavailable) => {
  const exchanges = Object.entries(levels).map(([exchange, feedLevel]) => ({ exgCode: exchange, exchange, feedLevel }));
  // NYSE is the only signed exchange. It isn't in the package either, which shows that the
  // signature is checked first.
  const found = findProfileNeeds({ tradeExchanges: [], exchanges }, packaged, exchange => exchange === 'NYSE');
  expect(found.needs.map(({ exchange }) => exchange).join(' ')).toBe(needed);
  expect(found.unavailable.join(' ')).toBe(unavailable);
});

it('finds nothing to sign in a profile for trading alone', () => {
  // A text in place of the list of exchanges brings no levels, so GLF isn't reported as
  // unavailable.
  const found = findProfileNeeds({ tradeExchanges: ['GLF'], exchanges: 'GLF' }, [], () => false);
  expect(found).toEqual({ needs: [], unavailable: [] });
});
