/*
 * Defines time zones by standard offset from UTC in minutes, New York's -300 being five hours
 * behind, plus a daylight rule.
 */
import { TimeZone } from '../clock/time-zone';

export const timeZones = {
  kuwait: { id: 'KWT', offsetMin: 180, daylight: 'NONE' },
  riyadh: { id: 'RUH', offsetMin: 180, daylight: 'NONE' },
  newYork: { id: 'NYC', offsetMin: -300, daylight: 'US' },
  london: { id: 'LON', offsetMin: 0, daylight: 'EU' },
  universal: { id: 'UTC', offsetMin: 0, daylight: 'NONE' },
} as const satisfies Record<string, TimeZone>;
