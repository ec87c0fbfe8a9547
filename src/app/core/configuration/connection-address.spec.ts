/*
 * Checks how a host entry becomes a full address. Each row asks for a secure line, so a plain one
 * can only come from the scheme in the entry.
 */
import { Protocols } from '@protocol/codes/connections';
import { getConnectionUrl } from './connection-address';

describe('getConnectionUrl', () => {
  // The last two rows merely begin with localhost: a dot or an @ follows, not a colon, a slash or
  // the end, so they stay secure.
  it.each([
    ['trade.example.com', Protocols.Websoket, 'wss://trade.example.com/trade'],
    ['https://example.com/velta/', Protocols.Websoket, 'wss://example.com/velta/trade'],
    ['ws://localhost:7001/demo', Protocols.Http, 'http://localhost:7001/demo/trade'],
    ['http://[::1]:7001', Protocols.Http, 'http://[::1]:7001/trade'],
    ['ws://example.com', Protocols.Websoket, 'wss://example.com/trade'],
    ['http://localhost.example.com', Protocols.Http, 'https://localhost.example.com/trade'],
    ['http://localhost@example.com', Protocols.Http, 'https://localhost@example.com/trade'],
  ])('makes of %s by %s the address %s', (host, protocol, address) => {
    expect(getConnectionUrl(host, true, protocol, '/trade')).toBe(address);
  });
});
