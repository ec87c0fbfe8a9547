/*
 * Runs a real server on a free local port and talks to it with `fetch` and WebSocket clients. Two
 * areas, one without a prefix and one under `/demo`, have their own routes, so an answer shows
 * where a request was sent. Network traffic is real, but the clock for the lines is virtual, which
 * lets the silence check run without waiting. The tests share the server, the clock and the log,
 * so time advanced in one stays advanced for those after it.
 */
import { WebSocket } from 'ws';
import { VirtualClock } from '../clock/virtual-clock';
import { Faults } from './faults';
import { Origins } from './origins';
import { HttpRequest, Routes } from './routes';
import { BrokerageServer } from './server';

describe('the server', () => {
  const clock = new VirtualClock(0);
  const live = new Routes();
  const demo = new Routes();
  const logged: string[] = [];
  const server = new BrokerageServer({
    areas: () => [
      { prefix: '', routes: live, faults: new Faults(clock) },
      { prefix: '/demo', routes: demo, faults: new Faults(clock) },
    ],
    lineClock: clock,
    origins: new Origins(['https://trade.example']),
    log: line => logged.push(line),
  });
  let port: number;

  // Sends back what the route was given, so that a test can see how the server took the request
  // apart.
  const echo = ({ path, query, body, bearer }: HttpRequest) => ({ body: { path, q: query.get('q'), body, bearer } });

  beforeAll(async () => {
    live.http(
      { method: 'GET', path: '/search', answer: echo },
      { method: 'POST', path: '/search/deep', answer: echo },
      {
        method: 'GET',
        path: '/broken',
        answer: () => {
          throw new Error('no luck');
        },
      },
    );
    demo.http({ method: 'GET', path: '/search', answer: () => ({ body: 'demo' }) });
    live.socket({
      path: '/trade',
      channel: 'Trade',
      tooManyRequests: 'slower',
      open: socket => ({ text: frame => socket.send(frame), closed: () => undefined }),
    });
    port = await server.listen(0);
  });

  afterAll(() => server.close());

  const ask = (path: string, init?: RequestInit) => fetch(`http://127.0.0.1:${port}${path}`, init);
  const connect = async (path: string, origin?: string): Promise<WebSocket> => {
    const socket = new WebSocket(`ws://127.0.0.1:${port}${path}`, { origin });
    await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject));
    return socket;
  };

  it('hands a request to the longest path, decoded, and to the environment of its prefix', async () => {
    const headers = { Authorization: 'Bearer abc' };
    const answer = await ask('/search/deep/er?q=a%26b', { method: 'POST', body: 'text', headers });
    expect(await answer.json()).toEqual({ path: '/search/deep/er', q: 'a&b', body: 'text', bearer: 'abc' });
    expect(await (await ask('/demo/search')).text()).toBe('demo');
    // A path matches only at a slash: "/searching" is not below "/search", nor does
    // "/demonstration" belong to the area "/demo".
    expect((await ask('/searching')).status).toBe(404);
    expect((await ask('/demonstration')).status).toBe(404);
  });

  it.each([
    ['http://localhost:4200', 'http://localhost:4200'],
    ['https://trade.example', 'https://trade.example'],
    ['https://elsewhere.example', null],
    ['null', null],
  ])('names the origin %s as %s', async (origin, allowed) => {
    // The request is answered for foreign origins too; only the header that lets a browser script
    // read the answer is missing.
    const answer = await ask('/search', { headers: { Origin: origin } });
    expect(answer.headers.get('Access-Control-Allow-Origin')).toBe(allowed);
  });

  it('answers a failure without its reason, and logs it', async () => {
    const answer = await ask('/broken');
    // The client gets an empty body, while the log holds the stack with the message.
    expect([answer.status, await answer.text()]).toEqual([500, '']);
    expect(logged.join()).toContain('no luck');
  });

  it('refuses a body that is too long', async () => {
    // 3,000,000 bytes exceed the limit of 2 MiB, which is 2,097,152.
    expect((await ask('/search/deep', { method: 'POST', body: 'x'.repeat(3_000_000) })).status).toBe(413);
  });

  it('refuses sockets of foreign sites and on unknown paths', async () => {
    // The path is known here, so the origin decides and gives 403; an unknown path gives 404. The
    // client reports the status in its error message.
    await expect(connect('/trade', 'https://elsewhere.example')).rejects.toThrow('403');
    await expect(connect('/nowhere')).rejects.toThrow('404');
  });

  it('drops a socket that was silent for 150 seconds', async () => {
    const silent = await connect('/trade');
    const closed = new Promise(resolve => silent.on('close', resolve));
    // The silent line last counted at 0. At 150,000 the threshold is 0, which it is not below, so
    // it survives that check. At 160,000 the threshold is 10,000 and it falls, while the fresh
    // line, counted at 150,000, stays.
    clock.advance(150_000);
    const fresh = await connect('/trade');
    clock.advance(10_000);
    // 1006 is what a client reports when the connection ends without a close frame, as it does
    // when the server terminates the socket.
    expect(await closed).toBe(1006);
    expect(fresh.readyState).toBe(WebSocket.OPEN);
  });
});
