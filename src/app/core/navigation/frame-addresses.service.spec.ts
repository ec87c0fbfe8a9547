/*
 * Checks both answers about an address: what a frame may load, and whether the document needs a
 * tab of its own. Each case goes through the real sanitiser, with a made-up configuration and page
 * origin, so the expected text is what a frame would really get.
 */
import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { ConfigService } from '../configuration/config.service';
import { CONSOLE, LOCATION } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { FrameAddresses } from './frame-addresses.service';

describe('FrameAddresses', () => {
  // The same foreign https address is refused or shown depending on the flag alone. The flag
  // doesn't help plain http, except on this machine, nor "javascript:", "data:" or a foreign
  // "blob:".
  it.each([
    ['assets/help.html', false, 'https://velta.example/assets/help.html'],
    ['blob:https://velta.example/7', false, 'blob:https://velta.example/7'],
    ['https://help.example/faq?a=1', false, 'https://help.example/faq?a=1'],
    ['https://documents.example/a.pdf', false, 'https://documents.example/a.pdf'],
    ['https://other.example/', false, 'about:blank'],
    ['https://other.example/', true, 'https://other.example/'],
    ['http://other.example/', true, 'about:blank'],
    ['http://localhost:7001/pay', true, 'http://localhost:7001/pay'],
    ['javascript:alert(1)', true, 'about:blank'],
    ['data:text/html,<script>', true, 'about:blank'],
    ['blob:https://other.example/7', true, 'about:blank'],
    ['https://', false, 'about:blank'],
  ])('%s (from a back end: %s)', (address, fromBackEnd, expected) => {
    // Relative addresses are resolved against the base of the document, so "assets/help.html"
    // needs this element to land on the page's own origin.
    const base = document.head.appendChild(document.createElement('base'));
    base.href = 'https://velta.example/';
    onTestFinished(() => {
      base.remove();
    });
    // One host stands here without a scheme, the other inside a nested address. Only origins are
    // compared, so "/faq?a=1" passes although the configuration names just the root.
    const configObj = {
      connectionConfig: { otherHosts: 'documents.example' },
      help: { help: { EN: 'https://help.example/' } },
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: ConfigService, useValue: { configObj } },
        { provide: LOCATION, useValue: { origin: 'https://velta.example' } },
      ],
    });
    const addresses = TestBed.inject(FrameAddresses);
    const isElsewhere = /^(https:\/\/other|http:\/\/localhost)/.test(address);
    expect(addresses.needsTab(address)).toBe(isElsewhere);
    const url = addresses.trustedFrameUrl(address, fromBackEnd);
    // For this context the sanitiser unwraps a value marked as trusted and throws on a plain text.
    expect(TestBed.inject(DomSanitizer).sanitize(SecurityContext.RESOURCE_URL, url)).toBe(expected);
  });
});
