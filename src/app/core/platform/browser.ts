import { InjectionToken } from '@angular/core';
import { MemoryStorage } from './memory-storage';

/** What the browser gives, as tokens: a test hands in its own. */
function browserToken<T>(name: string, factory: () => T): InjectionToken<T> {
  return new InjectionToken<T>(name, { providedIn: 'root', factory });
}

export interface Clock {
  /** Milliseconds since the epoch. */
  now(): number;
}

export const CLOCK = browserToken<Clock>('clock', () => ({ now: () => Date.now() }));

/** A number from 0 to 1, without 1. */
export type Chance = () => number;

export const CHANCE = browserToken<Chance>('chance', () => Math.random);

export const LOCAL_STORAGE = browserToken<Storage>('localStorage', () => storageOrMemory(() => localStorage));

export const SESSION_STORAGE = browserToken<Storage>('sessionStorage', () => storageOrMemory(() => sessionStorage));

export const FETCH = browserToken<typeof fetch>('fetch', () => (input, init) => globalThis.fetch(input, init));

export const LOCATION = browserToken<Location>('location', () => globalThis.location);

export const NAVIGATOR = browserToken<Navigator>('navigator', () => globalThis.navigator);

/** Tells of the browser going offline and coming back. */
export const WINDOW_EVENTS = browserToken<EventTarget>('window events', () => globalThis.window);

/** The part of a socket that the application uses. */
export type Socket = Pick<WebSocket, 'onopen' | 'onmessage' | 'onclose' | 'readyState' | 'send' | 'close'>;

/** Opens a socket; throws for an address that the browser refuses. */
export type SocketFactory = (address: string) => Socket;

export const SOCKET_FACTORY = browserToken<SocketFactory>('socket factory', () => address => new WebSocket(address));

/** Reaches the other pages of the application in the same browser. */
export type PageChannel = Pick<BroadcastChannel, 'onmessage' | 'postMessage' | 'close'>;

export const PAGE_CHANNEL = browserToken<(name: string) => PageChannel>(
  'page channel',
  () => name => new BroadcastChannel(name),
);

export interface Frames {
  /** Calls back when the next frame is about to be drawn; returns what takes that back. */
  next(draw: () => void): () => void;
}

export const FRAMES = browserToken<Frames>('frames', () => ({
  next: draw => {
    const frame = requestAnimationFrame(draw);
    return () => {
      cancelAnimationFrame(frame);
    };
  },
}));

export const CONSOLE = browserToken<Console>('console', () => globalThis.console);

/** Reading `localStorage` throws where the browser forbids storage, for instance in a foreign frame. */
function storageOrMemory(storage: () => Storage): Storage {
  try {
    return storage();
  } catch {
    return new MemoryStorage();
  }
}
