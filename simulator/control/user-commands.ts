/*
 * Turns the commands about users and their orders into calls on the environments of the world.
 * Commands that name a user find the environment first and then the user in it. Those that have
 * just an order or request id, `fill` and `approve`, go through `firstGood`, which tries one
 * environment after another. Refusals there end in a `CommandError`.
 */
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { Outcome } from '../accounts/accounts';
import type { World } from '../world';
import { CommandError } from './body';
import { Command, environmentOf, userIdOf } from './command';
import { pushes } from './pushes';

/**
 * The status that `approve` sets when the command gives none.
 */
const APPROVED = 3;

/** What the back office and the house do to a user. */
export const userCommands: Readonly<Record<string, Command>> = {
  fill: (body, parts) => {
    const orderId = body.text('orderId');
    const quantity = body.number('quantity');
    return firstGood(parts.world(), environment => environment.orders.fill(orderId, quantity));
  },
  /** An order, an amendment or a cancellation that the customer sends from another device; this one hears of it. */
  order: (body, parts) => {
    const environment = environmentOf(body, parts);
    const userId = userIdOf(body, environment);
    const type = body.number('type', TradingRequestTypes.NormalOrder);
    const answer = environment.orders.handle({ userId, type, requestId: '', data: body.record('data') });
    // The command did not come from the client, so the result is pushed to it as well as returned
    // to the caller.
    environment.trade.push(userId, TradeMetaGroups.Trading, answer.type, {}, { orderDetail: answer.order });
    return answer.order;
  },
  session: (body, parts) => {
    const environment = environmentOf(body, parts);
    const userId = userIdOf(body, environment);
    const { sessions } = environment.access;
    // Both flags may be set in one command: the access tokens expire first, then each session ends
    // with the same reason.
    if (body.flag('expireToken') === true) sessions.expireAccessTokens(userId);
    if (body.flag('end') === true) {
      const reason = body.optionalText('reason') ?? 'The server ended your session.';
      for (const session of sessions.ofUser(userId)) sessions.end(session, reason);
    }
  },
  push: (body, parts) => {
    const environment = environmentOf(body, parts);
    // `pushKinds` is declared further down, which works because this line runs when a command
    // arrives, after the module has loaded.
    const push = pushes[body.oneOf('kind', pushKinds)];
    push?.(environment, userIdOf(body, environment), body.optionalText('text'), body.optionalText('type'));
  },
  approve: (body, parts) => {
    const requestId = body.text('requestId');
    const status = body.number('status', APPROVED);
    return firstGood(parts.world(), environment => environment.accounts.approve(requestId, status));
  },
};

/**
 * Read from the table itself, so a push added there is accepted as a kind with no second list to
 * keep.
 */
const pushKinds = Object.keys(pushes);

/** Ids are looked for in every environment; the reason of the first refusal tells what is wrong. */
function firstGood<T>(world: World, act: (environment: World['environments'][number]) => Outcome<T>): T {
  let refusal: string | undefined;
  for (const environment of world.environments) {
    const outcome = act(environment);
    // Leaves at the first success, so `act` does not run in the environments after it.
    if (!outcome.refused) return outcome.value;
    // `??=` keeps the earliest reason: if the first environment refuses with A and the second with
    // B, the error says A.
    refusal ??= outcome.reason;
  }
  throw new CommandError(refusal ?? 'Nothing was found');
}
