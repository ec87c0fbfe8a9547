/*
 * Checks the answers of Site against a real folder on disk and a small HTTP server that plays the
 * brokerage. The set-up writes the files and starts that server on a free port, then hands both to
 * one Site that all the tests share. The tests call `reply` directly, so packing and ETags stay
 * out of the picture.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, Server } from 'node:http';
import { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Site } from './site';

describe('Site', () => {
  // The site's folder lies one level down, so that `secret.txt` really exists just outside it.
  const outside = mkdtempSync(join(tmpdir(), 'site-'));
  const folder = join(outside, 'built');
  let brokerage: Server;
  let site: Site;

  beforeAll(async () => {
    mkdirSync(join(folder, 'assets'), { recursive: true });
    writeFileSync(join(outside, 'secret.txt'), 'secret');
    writeFileSync(join(folder, '.fingerprint'), 'secret');
    writeFileSync(join(folder, 'index.html'), '<head></head>start page');
    for (const name of ['main-ABCD1234.js', 'orders-a_C-1234.js', 'start-page.js']) {
      writeFileSync(join(folder, name), 'program');
    }
    writeFileSync(join(folder, 'app-config.json'), '{"connectionConfig":{"trade":["ws://localhost:7001"]}}');
    // Echoes the address, which shows that path and query arrive unchanged.
    brokerage = createServer((request, response) => response.end(`brokerage ${request.url}`));
    await new Promise<void>(resolve => brokerage.listen(0, '127.0.0.1', resolve));
    site = new Site({ folder, brokeragePort: (brokerage.address() as AddressInfo).port });
  });

  afterAll(() => {
    brokerage.close();
    rmSync(outside, { recursive: true });
  });

  // "/..%2fsecret.txt" stays one segment while the URL is parsed and becomes "/../secret.txt" on
  // decoding; it leaves the folder, and its known extension makes it a 404. "/.fingerprint" has no
  // extension, so it counts as a route and gets the start page.
  it.each([
    ['/', 200, 'start page'],
    ['/login?SSO=1', 200, 'start page'],
    ['/web/secure/stock-profile/fd-pages/ACME.NSDQ', 200, 'start page'],
    ['/main-ABCD1234.js', 200, 'program'],
    ['/main-00000000.js', 404, 'no such file'],
    ['/assets/missing', 404, 'no such file'],
    ['/..%2fsecret.txt', 404, 'no such file'],
    ['/.fingerprint', 200, 'start page'],
    ['/%', 400, 'cannot be read'],
    ['/shared-remote-resources/faq/faq-en.html?dark', 200, 'brokerage /shared-remote-resources/faq/faq-en.html?dark'],
    ['/verifyDetails?k2=1', 200, 'brokerage /verifyDetails?k2=1'],
  ])('answers %s with %i', async (address, status, text) => {
    const reply = await site.reply(address);
    expect([reply.status, reply.body.toString()]).toEqual([status, expect.stringContaining(text)]);
  });

  it('points the configuration and the policy at the brokerage behind it', async () => {
    const { port } = brokerage.address() as AddressInfo;
    expect((await site.reply('/app-config.json')).body.toString()).toContain(`ws://localhost:${port}`);
    const policy = (await site.reply('/')).headers['Content-Security-Policy'];
    expect(policy).toContain(`connect-src 'self' http://localhost:${port} ws://localhost:${port};`);
  });

  it('lets browsers keep only files whose name changes with their content', async () => {
    const caching = async (address: string) => (await site.reply(address)).headers['Cache-Control'];
    // The second name fits the joined form: "a_C-1234" has eight characters. In "start-page.js"
    // only four follow the hyphen.
    for (const hashed of ['/main-ABCD1234.js', '/orders-a_C-1234.js']) {
      expect(await caching(hashed)).toContain('immutable');
    }
    for (const address of ['/', '/start-page.js']) expect(await caching(address)).toBe('no-cache');
  });
});
