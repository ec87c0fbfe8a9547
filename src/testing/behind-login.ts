import { webcrypto } from 'node:crypto';
import '@app/core/dialogs/dialog-render.service';
import { loadDrawings } from '@app/widget-framework/icon/icon-name';

/** Machines are shared: what a test expects may come late, and only a test that fails anyway takes the longer for it. */
const PATIENCE_MS = 40_000;
const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options = PATIENCE_MS) => waitFor(check, options);
vi.waitUntil = (check, options = PATIENCE_MS) => waitUntil(check, options);

// The page of a test lacks what browsers give only to safe addresses.
Object.defineProperty(globalThis.crypto, 'subtle', { configurable: true, value: webcrypto.subtle });
// What is tested stands behind the login page, where windows and icons are loaded already.
await loadDrawings();
