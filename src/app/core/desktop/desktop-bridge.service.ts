import { Injectable, inject } from '@angular/core';
import { LoggerService } from '../logging/logger.service';
import { DESKTOP_BRIDGE } from '../platform/host-bridges';
import { DesktopBridgeMessage } from './desktop-bridge-message';

/** Tells the wrapper that a widget was maximised (true) or restored. */
type WidgetMessage = 'maximised';

export type DesktopMessageHandler = (message: string, payload: unknown) => void;

/** `window.veltaDesktop` as the wrapper hands it in. */
interface DesktopBridge {
  postMessage(message: string, payload: unknown): void;
  onMessage(handler: DesktopMessageHandler): void;
  openExternal(address: string): void;
}

/** Exchanges messages with the desktop wrapper; in a browser nothing is sent and nothing arrives. */
@Injectable({ providedIn: 'root' })
export class DesktopBridgeService {
  /** The wrapper's way out of its window. */
  readonly shell = {
    /** Opens a web address in the system's browser. */
    openExternal: (address: string): void => {
      this.openExternal(address);
    },
  };

  private readonly loggerService = inject(LoggerService);
  private readonly bridge = readBridge(inject(DESKTOP_BRIDGE));
  private readonly handlers = new Set<DesktopMessageHandler>();

  constructor() {
    this.bridge?.onMessage((message, payload) => {
      for (const handler of this.handlers) handler(message, payload);
    });
  }

  isDesktopApp(): boolean {
    return this.bridge !== null;
  }

  send(message: DesktopBridgeMessage | WidgetMessage, payload?: unknown): void {
    this.bridge?.postMessage(message, payload);
  }

  /** Hands every message of the wrapper to the handler, until the function that is returned is called. */
  on(handler: DesktopMessageHandler): () => void {
    this.handlers.add(handler);
    return () => this.handlers.delete(handler);
  }

  private openExternal(address: string): void {
    if (/^https?:/i.test(address)) this.bridge?.openExternal(address);
    else this.loggerService.logWarning('Only web addresses are opened outside', 'DesktopBridgeService');
  }
}

function readBridge(bridge: unknown): DesktopBridge | null {
  const members: (keyof DesktopBridge)[] = ['postMessage', 'onMessage', 'openExternal'];
  const isBridge = members.every(name => typeof (bridge as Partial<DesktopBridge> | undefined)?.[name] === 'function');
  return isBridge ? (bridge as DesktopBridge) : null;
}
