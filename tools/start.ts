/*
 * Starts the simulated brokerage and the site in front of it, and keeps both running until a
 * signal comes or the brokerage ends. The options are read first, then `serve` brings the parts up
 * in order and takes them down again. Its outcome and the signal together decide the message and
 * the exit code.
 */
import { ChildProcess } from 'node:child_process';
import { parseArgs } from 'node:util';
import { CLIENT_FOLDER, ensureClientBuild } from './build/client-build';
import { DEVELOPMENT_FOLDER, watchClientBuild } from './build/watched-build';
import { LOGIN_PASSWORD, SPECIAL_USERS, TRADING_PASSWORD, USUAL_USERS } from './browser/development-users';
import { Brokerage } from './run/brokerage';
import { isTaken } from './run/ports';
import { PageReload } from './serve/page-reload';
import { SHIPPED_BROKERAGE_PORT } from './serve/site';
import { serveSite } from './serve/site-server';

const USAGE = `Usage: npm start -- [options]

  --port <number>            of the application (4200)
  --brokerage-port <number>  of the simulated brokerage (${SHIPPED_BROKERAGE_PORT})
  --terse                    the brokerage says no more than it must
  --watch                    builds again and reloads the page after every change
  --help                     shows this text`;

/**
 * An unknown option throws here, before anything has been started.
 */
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '4200' },
    'brokerage-port': { type: 'string', default: String(SHIPPED_BROKERAGE_PORT) },
    terse: { type: 'boolean', default: false },
    watch: { type: 'boolean', default: false },
    help: { type: 'boolean', default: false },
  },
});
if (values.help) {
  console.log(USAGE);
  process.exit();
}
const port = Number(values.port);
const brokeragePort = Number(values['brokerage-port']);

async function refuseTakenPorts(): Promise<void> {
  // The keys are the option names, so the message can say which one to change. The address ::1 is
  // tried as well, because the site listens there too.
  for (const [option, wanted] of Object.entries({ port, 'brokerage-port': brokeragePort })) {
    if ((await isTaken(wanted)) || (await isTaken(wanted, '::1'))) {
      throw new Error(`Port ${wanted} is taken: end the program that uses it or choose another with --${option}.`);
    }
  }
}

function welcome(address: string): void {
  // Later users are indented by 18 spaces, the width of the label column.
  const users = USUAL_USERS.map(({ loginName, about }) => `${loginName.padEnd(7)}${about}`);
  console.log(`
  Velta           ${address}
  Control page    http://localhost:${brokeragePort}/control/

  Users           ${users.join(`\n${' '.repeat(18)}`)}
  Password        ${LOGIN_PASSWORD} (trading password ${TRADING_PASSWORD})
  Other outcomes  ${SPECIAL_USERS.join(', ')}

  Ctrl-C ends everything.
`);
}

/** Resolves when the user, or the system, asks the program to end. */
function nextSignal(): Promise<'signal'> {
  // Listening replaces the default of ending at once, which leaves `serve` time to clean up. A
  // promise settles once, so further signals change nothing.
  return new Promise(resolve => {
    for (const name of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(name, () => resolve('signal'));
  });
}

/** Rebuilds on change; tells the address once there is something to see, and the open pages of each later build. */
function rebuildOnChange(reload: PageReload, address: string): ChildProcess {
  // Kept across builds, so the welcome appears after the first one only.
  let told = false;
  return watchClientBuild(() => {
    if (!told) welcome(address);
    told = true;
    reload.announce();
  });
}

async function serve(ending: Promise<'signal'>): Promise<void> {
  await refuseTakenPorts();
  const reload = values.watch ? new PageReload() : undefined;
  // When watching, the site starts before the first build is done and answers 503 as long as there
  // is no start page.
  if (!reload) await ensureClientBuild();
  const args = ['--client', `http://localhost:${port}`, ...(values.terse ? ['--terse'] : [])];
  const brokerage = await Brokerage.start({ port: brokeragePort, watch: values.watch, args });
  const site = await serveSite({ folder: reload ? DEVELOPMENT_FOLDER : CLIENT_FOLDER, brokeragePort, reload }, port);
  const build = reload && rebuildOnChange(reload, site.address);
  if (!build) welcome(site.address);

  // Whichever comes first, the remaining parts are stopped before the reason is judged.
  const reason = await Promise.race([ending, brokerage.ended]);
  build?.kill();
  await Promise.all([site.close(), brokerage.stop()]);
  if (reason !== 'signal') throw new Error('The simulated brokerage ended by itself.');
}

/**
 * Created before `serve` runs, so that a signal during the start is noticed.
 */
const ending = nextSignal();
const failure = serve(ending).then(
  () => undefined,
  (error: unknown) => (error instanceof Error ? error.message : String(error)),
);
// A signal in the middle of the start also ends a build or the brokerage: that is no failure to speak of.
const message = await failure;
/**
 * Looks whether a signal has come without waiting for one: `ending` stands first and wins if it is
 * settled, otherwise the resolved promise gives undefined.
 */
const signalled = (await Promise.race([ending, Promise.resolve()])) === 'signal';
if (message && !signalled) console.error(message);
process.exit(message && !signalled ? 1 : 0);
