/*
 * Checks the trading password, changes passwords and tells clients the rules for new ones. A
 * change turns the flat request fields into a map from password kind to old and new text, and the
 * password store decides on it. Changes and rules are available without a session, while the check
 * of the trading password needs one.
 */
import { PasswordPolicyScope, RequestResult } from '@protocol/codes/passwords';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeAuthRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import type { Environment } from '../../server/environment';
import { changedPasswords, PasswordChange } from '../../sessions/password-changes';
import { passwordPolicy } from '../../sessions/password-policy';
import type { PasswordKind } from '../../sessions/user-directory';
import type { TradeAnswer, TradeCall } from '../handlers';
import type { TradeLine } from '../trade-line';
import type { AuthenticationTable } from './authentication';

/** The trading password, new passwords and their rules. */
export function passwordHandlers(environment: Environment): AuthenticationTable {
  const { passwords, tradingPassword, users } = environment.access;

  const change = (line: TradeLine, data: TradeRecord, call: TradeCall): TradeAnswer => {
    // The user of the session comes first, so a logged-in client changes its own passwords
    // whatever name the call gives. Without a session, as after an expired password, the name of
    // the call counts.
    const loginName = (line.session && users.byId(line.session.userId)?.loginName) ?? call.loginName ?? '';
    const result = passwords.change(loginName, changesOf(data));
    if (result.done) return { data: { changePasswordStatus: 1 } };
    return {
      responseStatus: 0,
      rejectReason: result.reason,
      data: { changePasswordStatus: 0, changePasswordMessage: result.reason },
    };
  };

  // Wrong passwords are not errors of the request: the result stands in level2AuthStatus, and only
  // a missing session gives an error code.
  const verify = (line: TradeLine, data: TradeRecord): TradeAnswer => {
    if (!line.session)
      return { errorCode: TradeErrorCodes.NonAuthReqWhenUserNotAuthenticatedYet, rejectReason: 'Please log in first' };
    const right = tradingPassword.verify(line.session, data['tradingPassword'], data['isPasswordHashed']);
    // Asked after the check, so a lock that this very attempt brings about already shows as
    // NotAllowed instead of Failed.
    const refusal = tradingPassword.isLocked(line.session) ? RequestResult.NotAllowed : RequestResult.Failed;
    return { data: { level2AuthStatus: right ? RequestResult.Success : refusal } };
  };

  return {
    [Type.VerifyTradingPassword]: verify,
    [Type.ChangePassword]: change,
    // The older request gets the bare policy; the newer one below wraps it in a field for each
    // kind of password.
    [Type.PasswordPolicyLegacy]: () => ({ data: passwordPolicy }),
    [Type.PasswordPolicy]: (_line, data) => ({ data: policiesOf(data['passwordPolicyScope']) }),
  };
}

function policiesOf(scope: unknown): TradeRecord {
  // Without a scope both policies are returned. TradeOnly blanks the login policy and LoginOnly
  // the trading policy; a value that is neither leaves both in place.
  const asked = Number(scope ?? PasswordPolicyScope.All) as PasswordPolicyScope;
  return {
    loginPwPolicy: asked === PasswordPolicyScope.TradeOnly ? undefined : passwordPolicy,
    tradePwPolicy: asked === PasswordPolicyScope.LoginOnly ? undefined : passwordPolicy,
  };
}

/**
 * Beginnings of the request's field names; changesOf adds the ending for hashed or plain text.
 */
const fieldNames = {
  login: { old: 'oldLogin', new: 'newLogin' },
  trading: { old: 'oldTrading', new: 'newTrading' },
} as const;

/** Reads the passwords that the mode names, hashed (`...PwdHash`) or plain (`...Password`). */
function changesOf(data: TradeRecord): ReadonlyMap<PasswordKind, PasswordChange> {
  // A missing or unknown mode gives an empty map, and the password store has to answer for that.
  const kinds = changedPasswords[Number(data['changePasswordMode'])] ?? [];
  const changes = new Map<PasswordKind, PasswordChange>();
  for (const kind of kinds) {
    const names = fieldNames[kind];
    // The new password decides for the old one too: with newLoginPwdHash present, the old text is
    // read from oldLoginPwdHash, and oldLoginPassword is ignored.
    const isHashed = data[`${names.new}PwdHash`] !== undefined;
    const ending = isHashed ? 'PwdHash' : 'Password';
    // A missing field is kept as undefined text, so its absence is judged by the password store
    // and not here.
    changes.set(kind, {
      old: { text: data[names.old + ending], isHashed },
      new: { text: data[names.new + ending], isHashed },
    });
  }
  return changes;
}
