import { ClientChannelIds } from '@protocol/codes/connections';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { UserState } from '@auth/user-state';
import { ClientDeviceInfo } from '../device/client-device-info';
import { ContactDetails } from './contact-list';
import { TradeRequestModel } from './trade-request-model';
import { TradeStreamingRequestHandler } from './trade-streaming-request-handler';

interface Envelope {
  readonly HED: Readonly<Record<string, unknown>>;
  readonly DAT: Readonly<Record<string, unknown>>;
}

const HOME = { addressLine1: '5 Harbour Road', addressLine2: 'Block 2' };

describe('TradeStreamingRequestHandler', () => {
  const userState = UserState.getInstance();
  const handler = TradeStreamingRequestHandler.getInstance();
  const read = ({ data }: { readonly data: string }) => JSON.parse(data) as Envelope;
  const body = (model: TradeRequestModel) => read(handler.generateTradeRequest(model)).DAT;

  beforeEach(() => {
    // Tests of phones leave theirs behind when they ran before in this worker.
    Object.assign(ClientDeviceInfo.getInstance(), new ClientDeviceInfo());
    userState.setTadeValues({ SESN_ID: 'S-1', userId: '700123' });
    Object.assign(userState, { clientIP: '203.0.113.7', accessToken: 'a1' });
  });

  afterEach(() => {
    userState.clearInstance(true);
    Object.assign(userState, { clientIP: '', tradeRestApiEnabled: false });
  });

  it('writes only what a message holds', () => {
    expect(handler.generateTradeRequest({ messageGroup: 1, messageType: 2 }).data).toBe(
      '{"HED":{"VER":"HXL_JSON_3.0","MSG_GRP":1,"MSG_TYP":2},"DAT":{}}',
    );
    expect(body({ expireTime: null, orderPrice: undefined, legList: [] })).toEqual({ EXP_TME: null });
  });

  it('keeps the sender out of the body, unless the request names him', () => {
    const sender = { userId: '1', institutionId: '2', channelId: 36, loginName: 'sara', clientRequestId: 'r' };
    expect(body(sender)).toEqual({});
    expect(body({ ...sender, bodyUserId: '3', bodyInstitutionId: '4' })).toEqual({ USR_NO: '3', INST: '4' });
  });

  it.each([
    [false, {}],
    [true, { JWT_TKN: 'a1' }],
  ])('sends a pulse (REST form: %s)', (tradeRestApiEnabled, token) => {
    userState.tradeRestApiEnabled = tradeRestApiEnabled;
    const HED = {
      VER: 'HXL_JSON_3.0',
      MSG_GRP: TradeMetaGroups.System,
      MSG_TYP: 1,
      CHNL_ID: ClientChannelIds.Web,
      SESN_ID: 'S-1',
      USR_ID: '700123',
      CL_IP: '203.0.113.7',
    };
    expect(read(handler.generatePulseRequest())).toEqual({ HED: { ...HED, ...token }, DAT: {} });
  });

  it.each([
    [false, { MSG_TYP: 16, SESN_ID: 'S-1', CL_IP: '203.0.113.7' }],
    [true, { MSG_TYP: 25, JWT_TKN: 'a1', CL_VER: expect.any(String) }],
  ])('resumes a session (REST form: %s)', (tradeRestApiEnabled, header) => {
    userState.tradeRestApiEnabled = tradeRestApiEnabled;
    const common = { VER: 'HXL_JSON_3.0', MSG_GRP: 5, CHNL_ID: 36, USR_ID: '700123' };
    expect(read(handler.generateReconnectionRequest()).HED).toEqual({ ...common, ...header });
  });

  it.each<[string, ContactDetails, readonly object[], readonly object[]]>([
    ['neither telephone nor address', {}, [], []],
    [
      'a telephone at home',
      { homeTel: '3', country: 'KW', ...HOME },
      [{ CNTCT_TYP: 2, HM_PHN_NO: '3' }],
      [{ CUS_STRT: '5 Harbour Road Block 2', CUS_CTRY: 'KW' }],
    ],
    ['a country alone', { country: 'KW' }, [], [{ CUS_CTRY: 'KW' }]],
    ['a street alone', { addressLine1: '5 Harbour Road' }, [], [{ CUS_STRT: '5 Harbour Road ' }]],
  ])('lists contacts with %s', (_case, details, telephones, addresses) => {
    const contactList = { primaryMobile: '1', email: 'sara@example.com', ...details };
    expect(body({ contactList })['CNTCT_LST']).toEqual([
      { CNTCT_TYP: 1, HM_PHN_NO: '1' },
      ...telephones,
      { CNTCT_TYP: 3, HM_PHN_NO: 'sara@example.com' },
      ...addresses,
    ]);
  });

  it('lists the one package with its exchanges in order', () => {
    const exchangeAccountList = ['GLF', 'NSDQ', 'LSE'].map(exchange => ({ exchange, defaultFeedLevel: 1 }));
    const subscriptionPackageList = { packageID: '7', packageDescription: 'World', exchangeAccountList };
    const exchanges = ['GLF', 'NSDQ', 'LSE'].map(EXG => ({ EXG, DFLT_FD_LVL: 1 }));
    expect(body({ subscriptionPackageList })).toEqual({
      PKG_LST: [{ PKG_ID: '7', DESC: 'World', EXG_ACC_LST: exchanges }],
    });
  });

  it('exists once', () => {
    expect(() => new TradeStreamingRequestHandler()).toThrow(
      'Error: Instantiation failed: Use SingletonClass.getInstance() instead of new.',
    );
  });
});
