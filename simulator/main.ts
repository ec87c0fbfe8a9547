/*
 * Starts the simulator from the command line. The options are parsed as the module loads, and then
 * either the usage text is printed or `start` runs. `start` turns the option texts into settings
 * through the small helpers below it, creates the brokerage, listens and prints the address. From
 * then on the process runs until a signal closes the brokerage.
 */
import { readFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { createBrokerage } from './brokerage';

const USAGE = `Usage: simulator [options]

  --port <number>     port on this machine (7001)
  --seed <number>     fixes every random choice (1)
  --start <time>      when its time starts, such as 2026-12-29T12:00Z (now)
  --always-open       regional and US exchanges are open at any hour
  --terse             says no more than a brokerage must, to find out what clients rely on
  --control           serves the control commands and their page at /control/
  --reset             starts from the seed instead of the saved state
  --state <folder>    where the state is kept (.state/<port>); "" keeps nothing
  --client <address>  where partners send their customers (http://localhost:4200)
  --origin <origin>   a further origin that may use the brokerage from a browser; may be repeated
  --tls-cert <file>   certificate, with --tls-key <file>: speaks HTTPS and WSS
  --help              shows this text`;

/**
 * `parseArgs` is strict by default and throws on an unknown option. Numbers and times arrive as
 * text and are checked in `start`.
 */
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '7001' },
    seed: { type: 'string', default: '1' },
    start: { type: 'string' },
    'always-open': { type: 'boolean', default: false },
    terse: { type: 'boolean', default: false },
    control: { type: 'boolean', default: false },
    reset: { type: 'boolean', default: false },
    state: { type: 'string' },
    client: { type: 'string' },
    origin: { type: 'string', multiple: true, default: [] },
    'tls-cert': { type: 'string' },
    'tls-key': { type: 'string' },
    help: { type: 'boolean', default: false },
  },
});

if (values.help) {
  console.log(USAGE);
} else {
  await start();
}

async function start(): Promise<void> {
  // The helpers run while this object is being built, so a bad seed, time or certificate pair
  // throws before a brokerage exists. The port number is checked later, just before listening.
  const brokerage = createBrokerage({
    seed: wholeNumber('seed', values.seed),
    start: moment('start', values.start),
    alwaysOpen: values['always-open'],
    terse: values.terse,
    control: values.control,
    reset: values.reset,
    stateFolder: stateFolder(values.state, values.port),
    clientAddress: values.client,
    origins: values.origin,
    tls: certificate(values['tls-cert'], values['tls-key']),
    // Log lines go to standard error with the real time, which leaves standard output to the
    // addresses printed below.
    log: line => console.error(`${new Date().toISOString()} ${line}`),
  });
  // The port that `listen` returns is the one to print: with `--port 0` it differs from the
  // option.
  const port = await brokerage.listen(wholeNumber('port', values.port));
  // Looking at the certificate is enough, since `certificate` has already refused one without its
  // key.
  const scheme = values['tls-cert'] === undefined ? 'http' : 'https';
  console.log(`The simulated brokerage listens at ${scheme}://localhost:${port}`);
  if (values.control) console.log(`Its control page: ${scheme}://localhost:${port}/control/`);
  // The process exits after `close` has finished, not before. As the handlers are registered with
  // `once`, a second signal of the same kind meets Node's default and ends the process at once.
  const stop = (): void => void brokerage.close().then(() => process.exit(0));
  process.once('SIGINT', stop);
  process.once('SIGTERM', stop);
}

function wholeNumber(name: string, text: string): number {
  // The pattern is stricter than `Number`, which would also take "1e3", "-1", "1.5" or blank text.
  if (!/^\d+$/.test(text)) throw new TypeError(`--${name} must be a whole number`);
  return Number(text);
}

function moment(name: string, text: string | undefined): number | undefined {
  const time = text === undefined ? undefined : Date.parse(text);
  // `Number.isNaN` is false for undefined, so a missing option passes through and only text that
  // cannot be parsed is refused.
  if (Number.isNaN(time)) throw new TypeError(`--${name} must be a time such as 2026-12-29T12:00Z`);
  return time;
}

/** A folder for each port, because two brokerages must not write the same files. */
function stateFolder(named: string | undefined, port: string): string | undefined {
  // With no `--state`, port 7001 gives `.state/7001`; a named folder is used as it is, whatever
  // the port.
  return named === '' ? undefined : (named ?? `.state/${port}`);
}

function certificate(cert: string | undefined, key: string | undefined): { cert: string; key: string } | undefined {
  if (cert === undefined && key === undefined) return undefined;
  // Reached with at least one of the two given, so this catches exactly the case of one without
  // the other.
  if (cert === undefined || key === undefined) throw new TypeError('--tls-cert and --tls-key belong together');
  // Both files are read here in full, so an unreadable one stops the start before the port is
  // opened.
  return { cert: readFileSync(cert, 'utf8'), key: readFileSync(key, 'utf8') };
}
