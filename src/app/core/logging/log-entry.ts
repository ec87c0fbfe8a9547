/**
 * Types for one log entry, which LoggerService builds and LogServer sends in batches.
 */
export type LogLevel = 'error' | 'warning' | 'info' | 'debug' | 'data';

export interface LogEntry {
  readonly time: number;
  readonly level: LogLevel;
  /** The class that writes. */
  readonly category: string;
  readonly message: string;
  readonly data?: unknown;
}
