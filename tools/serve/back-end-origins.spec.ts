/*
 * Checks which origins are drawn from a configuration for connections and for pages, and which
 * ones the observers add. The configurations are written out here, so no settings file is needed.
 */
import { backEndOrigins, observers, pageOrigins } from './back-end-origins';

it('names the servers of a configuration, secure where no scheme is given', () => {
  const configuration = {
    customisationConfigs: { kvrURL: { EN: 'https://network.example.com' } },
    connectionConfig: { trade: ['trade.example.com/one', 'ws://localhost:7001'], priceAuth: [] },
    utilityService: { ssoRedirector: 'https://sso.example.com/enter', knet: { knetAlias: 'DEMO' } },
    help: { help: { EN: 'https://help.example.com' } },
  };
  // The trade address has no scheme, which connectionConfig allows: its path is dropped and it
  // yields https and wss. "DEMO" has none either, but stands in another section and is passed
  // over.
  expect(backEndOrigins(configuration)).toEqual([
    'http://localhost:7001',
    'https://sso.example.com',
    'https://trade.example.com',
    'ws://localhost:7001',
    'wss://sso.example.com',
    'wss://trade.example.com',
  ]);
  // Page origins are drawn from all sections, so help appears here; kvrURL is skipped by its name
  // in both lists.
  expect(pageOrigins(configuration)).toEqual([
    'http://localhost:7001',
    'https://help.example.com',
    'https://sso.example.com',
    'https://trade.example.com',
  ]);
});

it('names analytics and monitoring only where they are switched on', () => {
  const monitoring = { script: 'https://watch.example.com/agent.js', site: 'watch.example.com' };
  // An empty script address counts as switched off.
  expect(observers({ monitoring: { script: '', site: '' } })).toEqual({ scripts: [], connections: [], pictures: [] });
  expect(observers({ monitoring })).toEqual({
    scripts: ['https://watch.example.com'],
    connections: ['https://*.watch.example.com'],
    pictures: [],
  });
  expect(observers({ googleAnalytics: 'G-1' }).scripts).toHaveLength(1);
  expect(observers({ fbPixelAnalytics: '1' })).toMatchObject({
    scripts: [expect.any(String)],
    pictures: [expect.any(String)],
  });
});
