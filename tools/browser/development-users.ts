import seed from '../../simulator/seed/users.json' with { type: 'json' };

/** What every user of the simulated brokerage signs in with. */
export const LOGIN_PASSWORD = seed.loginPassword;
export const TRADING_PASSWORD = seed.tradingPassword;

/** Users who reach their first screen; the others show what else a login can answer. */
export const USUAL_USERS = seed.users.filter(user => !('outcome' in user)).map(user => user.loginName);
export const SPECIAL_USERS = seed.users.filter(user => 'outcome' in user).map(user => user.loginName);
