import { InjectionToken } from '@angular/core';

export interface ConnectionServiceOptions {
  /** Asks an address regularly, for networks that look connected and lead nowhere. */
  readonly enableHeartbeat: boolean;
  readonly heartbeatUrl: string;
  /** Milliseconds after an answer. */
  readonly heartbeatInterval: number;
  /** Milliseconds after a failure. */
  readonly heartbeatRetryInterval: number;
  readonly requestMethod: 'head' | 'get' | 'post' | 'put' | 'options';
}

export const ConnectionServiceOptionsToken = new InjectionToken<ConnectionServiceOptions>(
  'connection service options',
  {
    providedIn: 'root',
    factory: () => ({
      enableHeartbeat: false,
      heartbeatUrl: 'http://localhost:7001/',
      heartbeatInterval: 1000,
      heartbeatRetryInterval: 1000,
      requestMethod: 'head',
    }),
  },
);
