import { TradeRecord } from '@protocol/trade/data';

/** A device on which a customer is logged in. */
export interface DeviceRecord {
  readonly customerNumber: string;
  readonly userDeviceId: string;
  readonly userDeviceName: string;
}

/** What the back end lists; entries that name no device are left out. */
export function readDevices({ deviceList }: TradeRecord): readonly DeviceRecord[] {
  const records = Array.isArray(deviceList) ? (deviceList as readonly Partial<DeviceRecord>[]) : [];
  return records.flatMap(({ customerNumber = '', userDeviceId, userDeviceName = '' }) =>
    userDeviceId ? [{ customerNumber, userDeviceId, userDeviceName }] : [],
  );
}
