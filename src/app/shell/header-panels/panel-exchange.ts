/*
 * Maps an exchange code to the header panel that shows it: the panel exchange has its own, and all
 * other codes, unknown ones included, get the price header.
 */
import { PANEL_EXCHANGE } from '@app/config/panel-exchange';
import { NotificationTypes } from '@app/core/events/notification-types';

export enum HeaderPanelType {
  PriceHeader = 'priceHeader',
  IndicesPanelHeader = 'indicesPanelHeader',
}

export function panelTypeOf(exchangeCode: string): HeaderPanelType {
  return exchangeCode === PANEL_EXCHANGE ? HeaderPanelType.IndicesPanelHeader : HeaderPanelType.PriceHeader;
}

/**
 * Adds the payload type for this notification, so that notify and listen are checked against the
 * enum.
 */
declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.SelectedHeaderTypeChanged]: HeaderPanelType;
  }
}
