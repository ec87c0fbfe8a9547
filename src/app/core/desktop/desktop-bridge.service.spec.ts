/*
 * Runs the service against a hand-made bridge whose functions write into one shared log, so a
 * single comparison checks both the content and the order of the traffic. A second case repeats
 * the calls where no usable bridge exists.
 */
import { TestBed } from '@angular/core/testing';
import { CONSOLE } from '../platform/browser';
import { DESKTOP_BRIDGE } from '../platform/host-bridges';
import { fakeConsole } from '../platform/testing';
import { DesktopBridgeMessage } from './desktop-bridge-message';
import { DesktopBridgeService, DesktopMessageHandler } from './desktop-bridge.service';

describe('DesktopBridgeService', () => {
  function create(bridge: unknown): DesktopBridgeService {
    const providers = [
      { provide: CONSOLE, useValue: fakeConsole() },
      { provide: DESKTOP_BRIDGE, useValue: bridge },
    ];
    return TestBed.configureTestingModule({ providers }).inject(DesktopBridgeService);
  }

  it('carries messages both ways and opens web addresses only', () => {
    const log: unknown[] = [];
    let receive: DesktopMessageHandler = () => undefined;
    const service = create({
      postMessage: (message: string, payload: unknown) => log.push([message, payload]),
      onMessage: (handler: DesktopMessageHandler) => (receive = handler),
      openExternal: (address: string) => log.push(address),
    });
    service.on((message, payload) => log.push({ message, payload }));
    service.send(DesktopBridgeMessage.WINDOW_TYPE_CHANGE, { screen: 'login' });
    receive('MENU_CLICK', { id: 'orders' });
    // The file address fails the service's test for http or https and ends as a warning, so two
    // calls add one entry to the log.
    for (const address of ['https://help.example', 'file:///etc/passwd']) service.shell.openExternal(address);
    expect(service.isDesktopApp()).toBe(true);
    expect(log).toEqual([
      ['WINDOW_TYPE_CHANGE', { screen: 'login' }],
      { message: 'MENU_CLICK', payload: { id: 'orders' } },
      'https://help.example',
    ]);
  });

  // An empty object lacks the three functions, so it counts as no bridge, just like undefined.
  it.each([undefined, {}])('does nothing in a browser (%j)', bridge => {
    const service = create(bridge);
    // Nothing is compared here: a throw would fail the case.
    service.send(DesktopBridgeMessage.LOGOUT);
    service.shell.openExternal('https://help.example');
    expect(service.isDesktopApp()).toBe(false);
  });
});
