import { webcrypto } from 'node:crypto';
import '@app/core/dialogs/dialog-render.service';
import { loadDrawings } from '@app/widget-framework/icon/icon-name';

// The page of a test lacks what browsers give only to safe addresses.
Object.defineProperty(globalThis.crypto, 'subtle', { configurable: true, value: webcrypto.subtle });
// What is tested stands behind the login page, where windows and icons are loaded already.
await loadDrawings();
