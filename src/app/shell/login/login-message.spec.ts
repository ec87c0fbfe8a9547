import { Channels } from '@protocol/codes/connections';
import { AuthStatus } from '@app/core/session/auth-status';
import { loginMessage } from './login-message';

const texts = {
  LOGGED_OUT_SUCCESSFULLY: 'Bye',
  SERVICE_NOT_SET_UP: 'Not set up',
  SESSION_TIMEOUT_MSG: 'Ended',
  LOGIN_REFUSED: 'Refused',
  LOGIN_EXPIRED: 'Expired',
  LOGIN_NOT_ACTIVATED: 'Inactive',
  NETWORK_ERROR: 'No line',
  LOGIN_CODE_DISALLOWED: 'No code',
  LOGIN_SERVER_BUSY: 'Busy',
};

describe('loginMessage', () => {
  it.each([
    [AuthStatus.ServerError, 'Locked', { text: 'Locked', isSuccess: false }],
    [AuthStatus.ServerError, '', { text: 'Refused', isSuccess: false }],
    [AuthStatus.MaxTRSConnectionsExceeded, '', { text: 'Busy', isSuccess: false }],
    [AuthStatus.LogOut, '', { text: 'Ended', isSuccess: false }],
    [AuthStatus.LogOut, 'Bye', { text: 'Bye', isSuccess: true }],
    [AuthStatus.LogOut, 'Idle', { text: 'Idle', isSuccess: false }],
    [AuthStatus.PasswordChange, 'Changed', { text: 'Changed', isSuccess: true }],
    [AuthStatus.MetaDataFailed, 'TD', { text: 'Not set up (TD)', isSuccess: false }],
    [AuthStatus.OTP, '', null],
    [AuthStatus.BiometricCancel, 'Cancelled', null],
  ])('%s "%s"', (status, reason, message) => {
    expect(loginMessage({ authenticated: false, status, reason }, texts)).toEqual(message);
  });

  it('blames a missing setting only for a login that has failed', () => {
    const textFor = (status: AuthStatus) =>
      loginMessage({ authenticated: false, status, reason: 'Line cut' }, texts, 'trade')?.text;
    expect([AuthStatus.NetworkError, AuthStatus.ServerError, AuthStatus.LogOut].map(textFor)).toEqual([
      ...['Not set up (trade)', 'Not set up (trade)', 'Line cut'],
    ]);
  });

  it('leaves out what concerns other channels', () => {
    const result = { authenticated: false, status: AuthStatus.NetworkError, reason: 'Late', channel: Channels.Price };
    expect(loginMessage(result, texts)).toBeNull();
  });
});
