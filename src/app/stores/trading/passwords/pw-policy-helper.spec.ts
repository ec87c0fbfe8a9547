import { TestBed } from '@angular/core/testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { PasswordCheckResult as Result } from './password-checks';
import { PwPolicyHelperService } from './pw-policy-helper.service';

const policy = {
  passwordMinLen: 8,
  lowerCaseRequired: true,
  upperCaseRequired: true,
  numericRequired: true,
  specialCharRequired: true,
};

describe('PwPolicyHelperService', () => {
  function check(password: string, { current = 'Old-1234', confirmation = password, other = '', store = {} } = {}) {
    const userEntity = { loginPwPolicy: policy, tradePwPolicy: {}, loginAlias: 'Sara-Dem0' };
    const useValue = { isPaswordComlexityLoaded: true, userEntity, ...store };
    TestBed.configureTestingModule({ providers: [{ provide: TradeUserDataStore, useValue }] });
    const helper = TestBed.inject(PwPolicyHelperService);
    return helper.firstFault(helper.getValidations(true, current, password, confirmation, other));
  }

  it.each([
    ['New-5678', {}, Result.NoError],
    ['short', { store: { isPaswordComlexityLoaded: false } }, Result.PolicyNotLoaded],
    ['New-5678', { current: '' }, Result.EmptyField],
    ['', {}, Result.EmptyField],
    ['short', { confirmation: '' }, Result.EmptyField],
    ['sara-dem0', {}, Result.EqualToUsername],
    ['Old-1234', {}, Result.EqualToOldPassword],
    ['NEW-5678', {}, Result.NoLowerCase],
    ['new-5678', {}, Result.NoUpperCase],
    ['New-pass', {}, Result.NoNumber],
    ['New-٥٦٧٨', {}, Result.NoNumber],
    ['New-5678', { current: 'Old-١٢٣٤' }, Result.NoError],
    ['New 5678é', {}, Result.NoSpecialCharacter],
    ['New-567', {}, Result.LoginPasswordTooShort],
    ['New-5678', { other: 'New-5678' }, Result.EqualToOtherPassword],
    ['New-5678', { store: { tradePassword: 'New-5678' } }, Result.EqualToOtherPassword],
    ['New-5678', { confirmation: 'New-5679' }, Result.ConfirmationDiffers],
  ])('"%s" %j', (password, others, result) => {
    expect(Result[check(password, others)]).toBe(Result[result]);
  });
});
