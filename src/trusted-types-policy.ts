import { cleanMarkup } from '@app/core/platform/markup-cleaner';
import { configuredScriptOrigins } from '@app/core/platform/script-origins';

/** What libraries write into the page passes here: markup is cleaned, scripts must come from us or be configured. */
window.trustedTypes?.createPolicy('default', {
  createHTML: cleanMarkup,
  createScriptURL: knownScript,
});

function knownScript(address: string): string {
  const { origin, href } = new URL(address, document.baseURI);
  const isKnown = origin === location.origin || configuredScriptOrigins.has(origin);
  if (!isKnown) throw new TypeError(`A script of ${origin} is not allowed`);
  return href;
}
