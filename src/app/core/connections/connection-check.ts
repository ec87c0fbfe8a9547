import { Channels } from '@protocol/codes/connections';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConnectionStatus } from '@app/constants/connections';
import { Connection } from './connection';

export interface PulseCheck {
  readonly now: number;
  /** When the app went to the background; 0 while it is in front. */
  readonly appBackgroundedTime: number;
}

/** Why a connection counts as lost; null while it is up. Without a pulse check only its state counts. */
export function findDisconnection(
  channel: Channels,
  connection: Connection | undefined,
  pulseCheck: PulseCheck | null,
): string | null {
  if (!connection) return `Detected disconnection in connection due to udefined ws connection object: ${channel}`;
  if (connection.status !== ConnectionStatus.Connected) return `Detected disconnection in connection: ${channel}`;
  if (!pulseCheck) return null;
  const { now, appBackgroundedTime } = pulseCheck;
  if (now - connection.lastPulseTime > connection.pulseInterval) {
    return `Detected disconnection in connection due to elapsedTime > pulseInterval: ${channel}`;
  }
  if (appBackgroundedTime && now - appBackgroundedTime > TimeIntervals.FifteenSeconds) {
    return `Detected disconnection in connection due to appBackgroundedTime > pulseInterval: ${channel}`;
  }
  return null;
}
