/*
 * Builds the whole simulated world and wires its parts together. One virtual clock, one market and
 * one set of reference data are made first and shared; on top of them the live and the demo
 * environment each get their own accounts, orders, sessions, routes and saved state. Changes in
 * accounts and orders mark that state as changed, and closing the world writes out what is still
 * pending. The order of construction matters, since later parts take earlier ones as arguments.
 */
import { join } from 'node:path';
import { rmSync } from 'node:fs';
import { createAccounts } from './accounts/create-accounts';
import { createBackOffice } from './back-office/back-office';
import { CardPage } from './card-page/card-page';
import { AdvisoryDesk } from './advisory/advisory-desk';
import type { Clock } from './clock/clock';
import { SeededRandom } from './clock/random';
import { VirtualClock } from './clock/virtual-clock';
import { createMarket } from './market/create-market';
import type { Market } from './market/market';
import { createOrders } from './orders/create-orders';
import { Partner } from './partner/partner';
import { registerPartner } from './partner/partner-routes';
import { registerPriceBackEnds, type PriceBackEnds } from './price-server/price-back-ends';
import { registerRedirector } from './redirector/redirector';
import { createReferenceData, ReferenceData } from './reference-data/reference-data';
import { customerSeed } from './seed/customers';
import { orderSeed } from './seed/customers-orders';
import type { Area } from './server/area';
import type { Environment, SavedState } from './server/environment';
import { Faults } from './server/faults';
import { logFailure, type Log } from './server/log';
import { Routes } from './server/routes';
import { memoryState, StateFile } from './server/state-file';
import { createAccess } from './sessions/access';
import { createTradeServer } from './trade-server/create-trade-server';
import type { TradeServer } from './trade-server/trade-server';

export interface WorldOptions {
  readonly seed: number;
  readonly start: number;
  /**
   * At 0 the clock isn't set running and moves only when it is advanced.
   */
  readonly speed: number;
  readonly alwaysOpen: boolean;
  readonly isTerse: boolean;
  /**
   * Without a folder the state is kept in memory, and reset has nothing to delete.
   */
  readonly stateFolder: string | undefined;
  readonly reset: boolean;
  readonly clientAddress: string;
  readonly isSecure: boolean;
  /** Known once the server listens. */
  readonly port: () => number;
  readonly lineClock: Clock;
  readonly log: Log;
}

export interface LiveEnvironment extends Environment {
  readonly trade: TradeServer;
  readonly prices: PriceBackEnds;
}

/** One market with the live and the demo environment above it, from one seed. */
export interface World {
  readonly clock: VirtualClock;
  readonly market: Market;
  readonly reference: ReferenceData;
  readonly environments: readonly LiveEnvironment[];
  readonly areas: readonly Area[];
  close(): Promise<void>;
}

/**
 * The areas look up their prefix by index here, so environments must be built in this order. The
 * names also become those of the state files.
 */
const ENVIRONMENTS = [
  { name: 'live', prefix: '' },
  { name: 'demo', prefix: '/demo' },
] as const;

export function createWorld(options: WorldOptions): World {
  // An error thrown in a timer is logged under that name.
  const clock = new VirtualClock(options.start, error => logFailure(options.log, 'A timer', error));
  const market = createMarket(clock, new SeededRandom(options.seed), { alwaysOpen: options.alwaysOpen });
  const reference = createReferenceData(clock, market);
  // Holds the states that have a file, as those are what has to be flushed at the end.
  const states: StateFile[] = [];
  const openState = (name: string): SavedState => {
    if (options.stateFolder === undefined) return memoryState;
    const path = join(options.stateFolder, `${name}.json`);
    // Deleted before the state file is opened on the same path. With force, a file that doesn't
    // exist is no error.
    if (options.reset) rmSync(path, { force: true });
    const state = new StateFile(path, options.log);
    states.push(state);
    return state;
  };
  const environments = ENVIRONMENTS.map(({ name, prefix }) =>
    createEnvironment(name, prefix, { options, clock, market, reference, state: openState(name) }),
  );
  // Started once both environments stand, so time doesn't run while they are being wired.
  if (options.speed > 0) clock.run(options.speed);
  return {
    clock,
    market,
    reference,
    environments,
    areas: environments.map(({ routes, faults }, index) => ({
      prefix: ENVIRONMENTS[index]?.prefix ?? '',
      routes,
      faults,
    })),
    close: async () => {
      // The clock stops first, so that its timers change nothing while the states are being
      // written.
      clock.stop();
      await Promise.all(states.map(state => state.flush()));
    },
  };
}

/**
 * What an environment is built on: all of it is shared by the two, except the state.
 */
interface Ground {
  readonly options: WorldOptions;
  readonly clock: VirtualClock;
  readonly market: Market;
  readonly reference: ReferenceData;
  readonly state: SavedState;
}

function createEnvironment(name: 'live' | 'demo', prefix: string, ground: Ground): LiveEnvironment {
  const { options, clock, market, reference, state } = ground;
  const accounts = createAccounts(clock, market, customerSeed);
  const advisory = new AdvisoryDesk(clock, market, accounts);
  const orders = createOrders(clock, market, accounts, orderSeed, advisory);
  // Desk and orders need each other. The orders take the desk when they are created, so the desk
  // gets them afterwards.
  advisory.kept.sellThrough(orders);
  // Access reports its own changes through this callback, since saveAfterChanges listens to
  // accounts and orders alone.
  const access = createAccess(clock, name, () => state.changed());
  state.add('accounts', accounts);
  state.add('advisory', advisory);
  state.add('orders', orders);
  state.add('users', access.users);
  const backOffice = createBackOffice({ clock, market, accounts, orders, state });
  const partner = new Partner(clock, accounts, state);
  state.add('partner', partner);
  const scheme = options.isSecure ? 's' : '';
  const environment: Environment = {
    name,
    isTerse: options.isTerse,
    get socketAddresses() {
      return ['localhost', '127.0.0.1'].map(host => `ws${scheme}://${host}:${options.port()}${prefix}`);
    },
    get httpAddress() {
      return `http${scheme}://localhost:${options.port()}${prefix}`;
    },
    clientAddress: options.clientAddress,
    clock,
    market,
    accounts,
    orders,
    advisory,
    backOffice,
    partner,
    sessions: access.sessions,
    access,
    routes: new Routes(),
    faults: new Faults(options.lineClock),
    state,
  };
  saveAfterChanges(environment);
  // The servers and pages from here on take the finished environment, and the trade server and
  // price back ends are added to it last.
  const trade = createTradeServer(environment, options.log);
  const prices = registerPriceBackEnds(environment, reference, options.log);
  registerRedirector(environment);
  registerPartner(environment);
  state.add('card-payments', new CardPage(environment));
  // Adds to the same object that the parts above already hold. A spread would make a second one
  // and read the address getters at once, before the server listens.
  return Object.assign(environment, { trade, prices });
}

/**
 * Marks the state as changed after each event that alters holdings, summaries or orders.
 */
function saveAfterChanges({ accounts, orders, state }: Environment): void {
  accounts.on('holdings', () => state.changed());
  accounts.on('summary', () => state.changed());
  orders.on('change', () => state.changed());
}
