import { NotificationTypes } from '@app/core/events/notification-types';

/** The market whose panel shows cards of indices; every other exchange has the price header. */
export const PANEL_EXCHANGE = 'US';

export enum HeaderPanelType {
  PriceHeader = 'priceHeader',
  IndicesPanelHeader = 'indicesPanelHeader',
}

export function panelTypeOf(exchangeCode: string): HeaderPanelType {
  return exchangeCode === PANEL_EXCHANGE ? HeaderPanelType.IndicesPanelHeader : HeaderPanelType.PriceHeader;
}

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.SelectedHeaderTypeChanged]: HeaderPanelType;
  }
}
