import type { DriveStep } from 'driver.js';
import { Translations } from '@app/core/localization/translations';

/** Each frame has a ticket of its own. */
const TICKET = ':is(app-lite-order-ticket, app-adv-order-ticket, app-order-ticket)';

/** What stands on the page for trading in one symbol, in the order in which it is used. */
export function oneStopTradeTour(texts: Translations): readonly DriveStep[] {
  return [
    step('app-detail-quote', texts.DETAIL_QUOTE, texts.TOUR_QUOTE),
    step('app-order-book', texts.MARKET_DEPTH, texts.TOUR_DEPTH),
    step(TICKET, texts.ORDER_TICKET, texts.TOUR_TICKET),
  ];
}

function step(selector: string, title: string, description: string): DriveStep {
  return { element: `.one-stop ${selector}`, popover: { title, description } };
}
