/*
 * Steers the clock, the market and the reference data of the current world. Fields that are absent
 * leave their setting untouched, so one command can change a single thing or several. The world is
 * fetched through `world()` on each command, because a reset replaces it.
 */
import type { World } from '../world';
import { CommandBody, CommandError } from './body';
import type { Command } from './command';

/** Time, prices and reference data. */
export const marketCommands: Readonly<Record<string, Command>> = {
  /** `shift` and `set` in milliseconds; `set` also takes a date text. */
  clock: (body, { world }) => {
    const { clock } = world();
    const shift = body.optionalNumber('shift');
    const time = timeOf(body);
    const speed = body.optionalNumber('speed');
    // The order counts when fields are combined: `shift` is added to the time just set, so 1000
    // and 500 give 1500, and `stop` prevails over a `speed` in the same body.
    if (time !== undefined) clock.set(time);
    if (shift !== undefined) clock.shift(shift);
    if (speed !== undefined) clock.run(speed);
    if (body.flag('stop') === true) clock.stop();
    // An explicit false starts the clock again at the default of `run`, but must not override a
    // speed that was given.
    if (body.flag('stop') === false && speed === undefined) clock.run();
    return { time: clock.now() };
  },
  market: (body, { world }) => {
    const { market } = world();
    const rate = body.optionalNumber('rate');
    const exchange = body.optionalText('exchange');
    const halted = body.optionalText('halt');
    const resumed = body.optionalText('resume');
    if (rate !== undefined) market.setRate(rate);
    if (exchange !== undefined) market.setStatus(knownExchange(exchange, world()), body.optionalNumber('status'));
    if (halted !== undefined) market.halt(knownSymbol(halted, world()), true);
    if (resumed !== undefined) market.halt(knownSymbol(resumed, world()), false);
  },
  price: (body, { world }) => {
    const { market } = world();
    const key = knownSymbol(body.text('symbol'), world());
    market.tradeTo(key, body.number('price'));
    // The price is read back from the quote, so the answer shows what the market holds after the
    // trade.
    return { lastTradePrice: market.quote(key)?.lastTradePrice };
  },
  segment: (body, { world }) => {
    const code = body.text('code');
    const omit = body.flag('omit');
    // False ends the omission, while an absent flag leaves it as it is.
    if (omit !== undefined) world().reference.omit(code, omit);
    if (body.flag('raiseVersion') === true) world().reference.raiseVersion(code);
  },
};

export function knownSymbol(key: string, { market }: World): string {
  if (!market.instruments.has(key)) throw new CommandError(`There is no symbol "${key}"`);
  return key;
}

function knownExchange(code: string, { market }: World): string {
  if (!market.exchangeCodes.includes(code)) throw new CommandError(`There is no exchange "${code}"`);
  return code;
}

function timeOf(body: CommandBody): number | undefined {
  const text = body.optionalText('set');
  if (text === undefined) return undefined;
  // Digits alone are milliseconds, so "2025" is about two seconds after 1970 and not a year. JSON
  // numbers also arrive here as texts.
  const time = /^\d+$/.test(text) ? Number(text) : Date.parse(text);
  if (Number.isNaN(time)) throw new CommandError('"set" is no time');
  return time;
}
