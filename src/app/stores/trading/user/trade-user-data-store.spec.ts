/*
 * Drives the trade user store mainly through answers fed into simulated surroundings, and reads
 * the results from the store and its user entity. Each test gets new surroundings, and `create`
 * builds a store that already holds the sample customer. Portfolios, passwords, market packages,
 * currency, notices and exchange rules are covered, along with what survives partial updates, a
 * restart, a change of language and a change of customer.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { Level2AuthMode, RequestResult } from '@protocol/codes/passwords';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import {
  AdminServiceResponseTypes,
  InquiryResponseTypes,
  SubscriptionResponseTypes,
  TradeAuthResponseTypes,
} from '@protocol/trade/response-types';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { Preferences } from '@app/core/preferences/preferences';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { TradingSurroundings } from '../testing';
import { TradeUserDataStore } from './trade-user-data-store';

const { AUTO_TRADE, EQUITY, FIXED_INCOME, INVESTMENT, PORTFOLIO_BUILDER } = AccountCategory;
const currencyKey: string = Preferences.PortfolioDefaultCurrency;

/**
 * S1 and S2 share the cash account C1, S3 and S4 share C2, and each portfolio has a category of
 * its own, so every filter below gives a recognisable set. The last entry has no account number
 * and must not show up in any list. The access token is there to prove that it isn't kept.
 */
const customer = {
  userId: '700123',
  institutionId: '1',
  subscriptionPackageId: 'P2',
  currencyList: ['KWD', 'USD'],
  level2AuthType: Level2AuthMode.ONCE,
  executingBrokerList: [{ exchange: 'NSDQ', brokerId: '9' }],
  usPrePostMapping: { 9: { NSDQ: { enableOvernightSession: true } } },
  accessToken: 'secret',
  portfolioList: [
    { securityAccountNumber: 'S1', securityAccountName: 'Main', accountCategory: EQUITY, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD', exchanges: 'GLF,NSDQ', treasuryEnabled: 1 },
    { securityAccountNumber: 'S2', accountCategory: INVESTMENT, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD', exchanges: 'CFSFUNDS' },
    { securityAccountNumber: 'S3', accountCategory: FIXED_INCOME, cashAccountNumber: 'C2', cashAccountCurrency: 'USD' },
    { securityAccountNumber: 'S4', accountCategory: PORTFOLIO_BUILDER, cashAccountNumber: 'C2', cashAccountCurrency: 'USD' },
    { securityAccountName: 'has no number' },
  ],
}; // prettier-ignore

describe('TradeUserDataStore', () => {
  let surroundings: TradingSurroundings;

  // Call it once per test bed: Angular refuses to configure a testing module after something has
  // been injected from it. A test that needs a second store has to reset the test bed first.
  const create = (providers: readonly Provider[] = []): TradeUserDataStore => {
    TestBed.configureTestingModule({ providers: [...surroundings.providers, ...providers] });
    const store = TestBed.inject(TradeUserDataStore);
    store.updateCustomer({ data: customer });
    return store;
  };
  // Goes by group and type as a real answer does, so a missing or wrong registration fails the
  // test too, which a direct call of the store's method would not show.
  const receive = (group: TradeMetaGroups, type: number, data: TradeRecord, header = {}) => {
    surroundings.answers.receive(group, type, data, header);
  };
  const receiveMasterData = (data: TradeRecord) => {
    receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.TradeMasterData, data);
  };
  const receiveInstitution = (data: TradeRecord) => {
    receive(TradeMetaGroups.AdminService, AdminServiceResponseTypes.InstitutionalData, data);
  };

  beforeEach(() => {
    // The cache and the preferences belong to the surroundings, so nothing stored by one test
    // reaches the next.
    surroundings = new TradingSurroundings();
  });

  it('remembers the agreements that the customer signs', () => {
    const store = create();
    store.updateCustomer({ data: { exgListWithAgreementSignStatus: [{ exchange: 'NSDQ', status: 0 }] } });
    const { ExchangeAgreement } = SubscriptionResponseTypes;
    receive(TradeMetaGroups.Subscription, ExchangeAgreement, { exchange: 'NSDQ' });
    // An answer that names no exchange must leave the list as it is; only the one for NSDQ turns
    // status 0 into 1.
    receive(TradeMetaGroups.Subscription, ExchangeAgreement, {});
    expect(store.exgListWithAgreementSignStatus).toEqual([{ exchange: 'NSDQ', status: 1 }]);
  });

  it('arranges the portfolios as the screens look for them', () => {
    const store = create();
    const { userEntity } = store;
    const values = (items: readonly { readonly value: string }[]) => items.map(({ value }) => value);
    expect(values(userEntity.portfolioDropDownList())).toEqual(['S1', 'S2', 'S3', 'S4']);
    // The third argument leaves out the PORTFOLIO_BUILDER account S4.
    expect(values(userEntity.portfolioDropDownList(false, undefined, true))).toEqual(['S1', 'S2', 'S3']);
    // The first argument leaves out the managed portfolios, S2 and S3.
    expect(values(userEntity.portfolioDropDownList(true))).toEqual(['S1', 'S4']);
    // Asking for INVESTMENT brings the FIXED_INCOME portfolio S3 as well, since both categories
    // count as managed; PORTFOLIO_BUILDER brings its own alone.
    expect(values(userEntity.portfolioDropDownList(false, INVESTMENT))).toEqual(['S2', 'S3']);
    expect(values(userEntity.portfolioDropDownList(false, PORTFOLIO_BUILDER))).toEqual(['S4']);
    expect(values(userEntity.portfolioDropDownList(false, AUTO_TRADE))).toEqual([]);
    expect(values(userEntity.wealthPortfolioDropDownList)).toEqual(['S2', 'S3']);
    expect(userEntity.portfolioDropDownList()[0]).toMatchObject({ viewValue: 'Main', currency: 'KWD' });
    // One item for each number, though two portfolios stand behind each; the currency is that of
    // the first of them.
    expect(userEntity.cashAccountDropDownList(true)).toMatchObject([
      { value: 'C1', currency: 'KWD' },
      { value: 'C2', currency: 'USD' },
    ]);
    expect(userEntity.getPortfoliosByCashAccount('C2')).toEqual(['S3', 'S4']);
    // An unknown number gives an empty list, while "ALL" stands for every cash account and so
    // gives all four portfolios.
    expect(userEntity.getPortfolioCategoryByCashAccount('C9')).toEqual([]);
    expect(userEntity.getPortfolioCategoryByCashAccount('ALL')).toHaveLength(4);
    expect(userEntity.treasuryEnabledportfolioList).toHaveLength(1);
    // Only the exchanges of the equity portfolio S1 count; CFSFUNDS of S2 stays out.
    expect(userEntity.equityEnableExchanges).toEqual(['GLF', 'NSDQ']);
    expect(store.getInvestmentSecurityAccountList()).toEqual(['S2']);
    expect(store.getFixedIncomeSecurityAccountList()).toEqual(['S3']);
    expect(store.getAccountCategotyDescriptionUpdatedPortfolioList(true, false)[1]).toMatchObject({
      accountCategoryDescription: 'FUNDS',
    });
  });

  it('takes the rest of a customer field by field, and no token', () => {
    const store = create();
    // Set before a partial update, to show that fields which the update doesn't name keep their
    // values.
    store.userEntity.tradingPasswordValidated = true;
    store.updateCustomer({ data: { entitlementArray: ['US_SAVINGS'] } });
    expect(store.userEntity).toMatchObject({ tradingPasswordValidated: true, entitlementArray: ['US_SAVINGS'] });
    // The entity is spread into a plain object first, so that its own enumerable fields are what
    // gets searched for the token.
    expect(JSON.stringify({ ...store.userEntity })).not.toContain('secret');
    // The mapping is read by broker and then by exchange, and a pair without an entry gives
    // undefined.
    expect(store.getPrePostDisplay('9', 'NSDQ')).toEqual({ enableOvernightSession: true });
    expect(store.getPrePostDisplay('9', 'GLF')).toBeUndefined();
    // A null in an update counts as nothing said: both lists keep what they held before.
    store.updateCustomer({ data: { userId: '1', entitlementArray: null, executingBrokerList: null } });
    expect([store.userEntity.entitlementArray, store.executingBrokerList]).toEqual([
      ['US_SAVINGS'],
      customer.executingBrokerList,
    ]);
  });

  it.each([
    { status: RequestResult.Success, notice: { validTradePassword: true }, isValid: true },
    { status: RequestResult.NotAllowed, notice: { validTradePassword: false, passwordStatus: 2 }, isValid: false },
  ])('tells how the check of the trading password went ($status)', ({ status, notice, isValid }) => {
    // Both rows take the same path: the answer leads to one notice, and the entity and the store
    // take over its verdict. A password found valid isn't asked for again under
    // Level2AuthMode.ONCE.
    const store = create();
    const notices: unknown[] = [];
    store.getPasswordValidateNotify().subscribe(entry => notices.push(entry));
    const type = TradeAuthResponseTypes.VerifyTradingPassword;
    receive(TradeMetaGroups.Authentication, type, { level2AuthStatus: status });
    expect(notices).toEqual([notice]);
    expect([store.userEntity.tradingPasswordValidated, store.isTradePwSavedForSession]).toEqual([isValid, isValid]);
    expect(store.userEntity.shouldValidateTradingPassword()).toBe(!isValid);
    // Under ALWAYS the password is asked for whatever the last check said, so both rows expect the
    // same from here on.
    store.userEntity.level2AuthType = Level2AuthMode.ALWAYS;
    expect([store.userEntity.shouldValidateTradingPassword(), store.userEntity.shouldPasswordHintShown()]).toEqual([
      true,
      false,
    ]);
  });

  it('holds one policy for both passwords where the institution knows only one', () => {
    // Switches off every feature that is asked about, which puts the entity into the mode with one
    // policy.
    const isFeatureDisabledForCustomisation = () => true;
    const store = create([{ provide: CommonHelperService, useValue: { isFeatureDisabledForCustomisation } }]);
    store.userEntity.setValues({ passwordMinLen: 8, numericRequired: true });
    // The rule that wasn't given is filled in as false, and both policies hold the same values.
    const policy = { passwordMinLen: 8, numericRequired: true, upperCaseRequired: false };
    expect(store.userEntity).toMatchObject({ loginPwPolicy: policy, tradePwPolicy: policy });
  });

  // The two answers differ in shape: the first nests the login policy under its own name, the
  // legacy one carries the rules at the top level.
  it.each([
    [TradeAuthResponseTypes.PasswordPolicy, { loginPwPolicy: { passwordMinLen: 9 } }, { passwordMinLen: 9 }],
    [TradeAuthResponseTypes.PasswordPolicyLegacy, { numericRequired: true }, { numericRequired: true }],
  ])('takes the rules for new passwords from answer %i and asks for no password again', (type, data, login) => {
    const store = create();
    store.userEntity.tradingPasswordValidated = true;
    // An answer without any rules must not count as loaded, or screens would take an empty policy
    // for the real one.
    receive(TradeMetaGroups.Authentication, type, {}, { responseStatus: 0 });
    expect(store.isPaswordComlexityLoaded).toBe(false);
    receive(TradeMetaGroups.Authentication, type, data);
    expect(store.userEntity).toMatchObject({ loginPwPolicy: login, tradingPasswordValidated: true });
    // The flat legacy rules hold for both passwords; the nested answer named only the login
    // policy, so the one for trading stays undefined.
    expect(store.userEntity.tradePwPolicy).toEqual('loginPwPolicy' in data ? undefined : login);
    expect(store.isPaswordComlexityLoaded).toBe(true);
  });

  it('finds the package of markets that the customer has', () => {
    const store = create();
    const loaded = vi.fn();
    store.getDataLoadedObserver().subscribe(loaded);
    const receivePackages = (...subscriptionPackageList: readonly object[]) => {
      receive(TradeMetaGroups.Subscription, SubscriptionResponseTypes.ExchangeSubscriptions, {
        subscriptionPackageList,
      });
    };
    // P2 is the package id of the sample customer, so this entry is the one taken.
    receivePackages({ subscriptionPackageId: 'P2', description: 'Gold', exchangeAccountList: [{ exchange: 'GLF' }] });
    // P3 isn't the customer's, so the package found before stays. Observers are told all the same,
    // which makes two calls.
    receivePackages({ subscriptionPackageId: 'P3', description: 'Silver' });
    expect(store).toMatchObject({
      packageId: 'P2',
      packageDescription: 'Gold',
      subscriptionExchangeList: [{ exchange: 'GLF' }],
    });
    expect(loaded).toHaveBeenCalledTimes(2);
  });

  it('reads the profiles on offer, with the exchanges that have a feed level', () => {
    const store = create();
    const exgWithFeedLevel = [{ exchange: 'OPRA', feedLevel: 1 }, { exchange: 'GLF' }];
    // Three cases: levels given, levels given but an empty exchange string, and no levels at all.
    store.updateCustomerProfileList({
      profileList: [
        { exchanges: 'GLF,OPRA', exgWithFeedLevel },
        { exchanges: '', exgWithFeedLevel },
        { exchanges: 'GLF' },
      ],
    });
    const [full, empty, plain] = store.customerProfileList;
    expect(full).toMatchObject({
      tradeExchanges: ['GLF', 'OPRA'],
      feedLevelsAvailable: true,
      exchanges: [
        { exgCode: 'OPRA', feedLevel: 1 },
        { exgCode: 'GLF', exchange: 'GLF' },
      ],
    });
    // Splitting an empty string would give one empty code; the profile must have none instead.
    expect(empty?.tradeExchanges).toEqual([]);
    // Without feed levels the exchanges stay the plain string and no flag is set.
    expect(plain).toEqual({ exchanges: 'GLF', tradeExchanges: ['GLF'] });
  });

  // The sample customer holds KWD and USD, with KWD first. EUR therefore matches nothing and falls
  // back to KWD, while a stored preference wins over the currency of the institution.
  it.each([
    { name: 'of the institution', currency: 'USD', preference: '', chosen: 'USD' },
    {
      name: 'that comes first, if the customer has none in the one of the institution',
      currency: 'EUR',
      preference: '',
      chosen: 'KWD',
    },
    { name: 'that was chosen before', currency: 'USD', preference: 'KWD', chosen: 'KWD' },
  ])('shows amounts in the currency $name', ({ currency, preference, chosen }) => {
    create();
    const { values, saved, serverCopy } = surroundings.preferences;
    // Has to be in place before the institution's data arrives, because that is when the currency
    // is chosen.
    values.set(currencyKey, preference);
    receiveInstitution({ currency });
    expect([values.get(currencyKey), saved[0]]).toEqual([chosen, 'at once']);
    // With the preference gone, the server copy makes the choice start afresh. The third row thus
    // ends with USD rather than the KWD chosen before; the EUR row falls back to KWD again.
    values.delete(currencyKey);
    serverCopy.next(true);
    expect(values.get(currencyKey)).toBe(currency === 'EUR' ? 'KWD' : currency);
  });

  it('takes notices, treasury bills and fixed blocks with the data of the institution', () => {
    const store = create();
    const institutions: unknown[] = [];
    store.userEntity.institutuinalDataStream.subscribe(data => institutions.push(data?.currency));
    const notice = (requestType: number) => ({ requestType, serviceCampaignTitle: `Notice ${requestType}` });
    // Type 2 is ProductNotice.First and type 3 is neither product kind, so it is a notice of a
    // service. When both come together, the product notice is taken and the service one isn't
    // announced.
    receiveInstitution({ currency: 'KWD', serviceCampaignRecords: [notice(2), notice(3)] });
    expect(store.isNewServiceCampaignAvailable).toBe(false);
    expect(store.newAssetClassServiceCampaignEntity).toMatchObject({ requestType: 2, dataLoaded: true });
    // Without a product notice in the answer, the service notice gets its turn.
    receiveInstitution({
      currency: 'KWD',
      serviceCampaignRecords: [notice(3)],
      exchangeFixedBlockLimits: [{ exchange: 'GLF', fixedBlockLimit: 2.5 }],
      isTreasurySymbolsAvailable: 1,
      usTreasurySymbolList: [
        { symbol: 'T6', maturity: 4 },
        { symbol: 'T0', maturity: 9 },
      ],
    });
    expect(store.isNewServiceCampaignAvailable).toBe(true);
    expect(store.serviceCampaignEntity.serviceCampaignTitle).toBe('Notice 3');
    expect(store.fixedBlockLimitMap.get('GLF')).toBe(2.5);
    // T6 gets the text key for six months; for T0 there is no name, and the bill stays in the list
    // without one.
    expect(store.treasurySymbolList.map(({ displayName }) => displayName)).toEqual(['PERIOD_6_MONTHS', undefined]);
    // The stream gives its present value, still undefined, on subscription and then one value for
    // each answer, even if the currency is the same.
    expect(institutions).toEqual([undefined, 'KWD', 'KWD']);
  });

  it('keeps the rules of the exchanges on the device and has them back at the next start', async () => {
    const store = create();
    const rules = (version: string, condition: string) => ({
      masterDataType: TradeMasterDataTypes.RuleList,
      version,
      ruleList: [{ exchange: 'GLF,NSDQ', ruleId: TradingRuleTypes.Amend, condition }],
    });
    // Amend is a list rule, so "0,1" comes back as an array, and the record is spread over GLF and
    // NSDQ. Tif below isn't one, so "0,6" remains a string.
    receiveMasterData(rules('41', '0,1'));
    receiveMasterData({
      masterDataType: TradeMasterDataTypes.ExchangeConfig,
      version: '17',
      exchangeLevelConfigList: [
        {
          exchange: 'GLF',
          configInfoList: [{ fieldType: TradingRuleTypes.Tif, value: '0,6' }],
          flagToolTip: [{ flagId: '1', responseText: 'Watch list' }],
        },
      ],
    });
    // Makes the next `create` build a new store, as a restart would. The surroundings stay the
    // same, so the device still holds what the first store wrote.
    TestBed.resetTestingModule();
    const next = create();
    // The cache is read asynchronously; comparing earlier could find the maps still empty.
    await next.rulesRestored;
    expect(next.exchangeConfigMap).toEqual(store.exchangeConfigMap);
    expect(next.exchangeConfigMap.get('GLF')).toEqual(
      new Map<string, unknown>([
        [TradingRuleTypes.Amend, ['0', '1']],
        [TradingRuleTypes.Tif, '0,6'],
        [TradingRuleTypes.ExchangeWatchlistTooltips, new Map([['1', 'Watch list']])],
      ]),
    );
    // The versions come back with the data they belong to: 3 is the rule list and 4 the exchange
    // configuration.
    expect([...next.storedDataVersionMap]).toEqual([
      [3, '41'],
      [4, '17'],
    ]);
    // With the device emptied, a reload finds nothing, so anything left in the maps would have to
    // be a leftover of the former language.
    surroundings.cache.entries.clear();
    TestBed.inject(DataStoreUtilService).clearOnLanguageChange();
    // Must be read again after the change: clearing replaces the promise, and the one awaited
    // above has settled already.
    await next.rulesRestored;
    expect([next.exchangeConfigMap.size, next.storedDataVersionMap.size]).toEqual([0, 0]);
  });

  it('shows the next customer nothing of the former one', () => {
    const store = create();
    receiveInstitution({ currency: 'KWD' });
    // These fields aren't part of the customer's record, so they are filled by hand to see that
    // the reset covers them.
    Object.assign(store, { loginPassword: 'a', tradePassword: 'b', userName: 'c' });
    receiveMasterData({ masterDataType: 3, version: '1', ruleList: [{ exchange: '*', ruleId: 'X', condition: '1' }] });
    store.resetDataStores(true);
    expect(store).toMatchObject({ loginPassword: undefined, tradePassword: undefined, userName: undefined });
    expect(store.executingBrokerList).toEqual([]);
    expect(store.userEntity).toMatchObject({ userId: '', portfolioList: [], usPrePostMapping: undefined });
    expect([store.userEntity.portfolioMap.size, store.userEntity.institutionalData]).toEqual([0, {}]);
    // The rules of the exchanges are the same for all customers, so the one for "*" outlives the
    // reset.
    expect(store.exchangeConfigMap.size).toBe(1);
  });
});
