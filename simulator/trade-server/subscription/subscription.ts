/*
 * Builds the table of handlers for price packages and exchange agreements. Each handler takes the
 * user from the session and the wishes from the request data, and the subscriptions of the back
 * office decide what becomes of them. The two handlers that change feed levels ask for the trading
 * password first and then share one helper, so that their refusals look alike.
 */
import { PriceSubscriptionLevels as Level } from '@protocol/codes/market-data';
import { SubscriptionRequestTypes as Type } from '@protocol/trade/message-types';
import type { LevelChange } from '../../back-office/data-subscriptions';
import { TOTAL_VIEW } from '../../back-office/data-package';
import { Fields } from '../../orders/fields';
import { agreementPageOf } from '../../services/agreement-page';
import { answerOf, HandlerGroup, HandlerTable, TradeAnswer, WRONG_PARAMETERS } from '../handlers';
import { withTradingPassword } from '../trading-password';

/** Longest text that an agreement may hold in one of its fields. */
const LONGEST_ANSWER = 10_000;

/** Which prices a customer pays for, and what he signs for them. */
export const subscriptionHandlers: HandlerGroup = (environment): HandlerTable => {
  const { state } = environment;
  const { files, subscriptions } = environment.backOffice;

  // A refusal carries its reason twice, in the header and in `data` beside `status: 0`, so a
  // client may read either.
  const change = (userId: string, changes: readonly LevelChange[]): TradeAnswer => {
    const outcome = subscriptions.change(userId, changes);
    state.changed();
    if (!outcome.refused) return { data: outcome.value };
    const { errorCode, reason: rejectReason } = outcome;
    return { responseStatus: 0, errorCode, rejectReason, data: { status: 0, rejectReason } };
  };

  return {
    [Type.SubscriptionDataSavings]: withTradingPassword(environment, ({ userId }, data) => {
      // Two packages with two accounts each become one flat list of four changes. An empty list is
      // refused here and never reaches `change`.
      const changes = new Fields(data)
        .list('subscriptionPackageList')
        .flatMap(entry => entry.list('exchangeAccountList'))
        .map(entry => ({ exchange: entry.text('exchange'), level: entry.number('defaultFeedLevel') }));
      return changes.length > 0 ? change(userId, changes) : WRONG_PARAMETERS;
    }),
    [Type.ExchangeSubscriptions]: ({ userId }, data) => {
      // With `||` an empty currency falls back to USD as well, not only a missing one.
      const currency = new Fields(data).text('currency') || 'USD';
      const pageOf = (exchange: string) => agreementPageOf(environment, userId, exchange);
      return { data: { subscriptionPackageList: subscriptions.packages(currency, pageOf) } };
    },
    [Type.ExchangeAgreement]: ({ userId }, data) => {
      if (!new Fields(data).flag('agreedExchangeTermsAndCond')) return WRONG_PARAMETERS;
      state.changed();
      return answerOf(subscriptions.sign(userId, String(data['exchange'])));
    },
    [Type.TotalViewSubscription]: withTradingPassword(environment, ({ userId }) =>
      change(userId, [{ exchange: TOTAL_VIEW, level: Level.Subscribe }]),
    ),
    [Type.ExchangeAgreementNYSE]: ({ userId }, data) => {
      const exchange = String(data['exchange']);
      // A text of exactly 10,000 characters still passes, one of 10,001 refuses the whole form.
      const isTooLong = Object.values(data).some(value => typeof value === 'string' && value.length > LONGEST_ANSWER);
      if (!subscriptions.isOffered(exchange) || isTooLong) return WRONG_PARAMETERS;
      // Forms are kept by user and exchange, so a second form for the same exchange replaces the
      // first.
      files.of(userId).agreementForms[exchange] = data;
      state.changed();
      return {};
    },
  };
};
