import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import type { Environment } from '../server/environment';
import type { Push } from './handlers';

const KEPT_MESSAGES = 100;

export interface Announcement {
  readonly subject: string;
  readonly text: string;
  /** Asks the customer to read it now. */
  readonly isUrgent: boolean;
}

/** Writes a message to a customer; he is told of it at once and finds it in his messages. */
export function announce(environment: Environment, push: Push, userId: string, announcement: Announcement): void {
  const { backOffice, clock, state } = environment;
  const { isUrgent, ...message } = announcement;
  const file = backOffice.files.of(userId);
  file.messages = [...file.messages, { ...message, time: clock.now() }].slice(-KEPT_MESSAGES);
  state.changed();
  push(userId, Group.AdminService, AdminServiceResponseTypes.AdminMessage, {}, { shouldPopup: isUrgent });
}
