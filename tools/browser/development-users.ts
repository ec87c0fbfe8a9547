import seed from '../../simulator/seed/users.json' with { type: 'json' };

/** What every user of the simulated brokerage signs in with. */
export const LOGIN_PASSWORD = seed.loginPassword;
export const TRADING_PASSWORD = seed.tradingPassword;

const isSpecial = (user: object) => 'outcome' in user || 'logoutSeconds' in user;

/** Users who reach their first screen and stay; the others show what else a login can bring. */
export const USUAL_USERS = seed.users.filter(user => !isSpecial(user));
export const SPECIAL_USERS = seed.users.filter(isSpecial).map(user => user.loginName);
