import DOMPurify from 'dompurify';

/** What libraries write into the page passes here: markup is cleaned, scripts must come from our own address. */
window.trustedTypes?.createPolicy('default', {
  createHTML: markup => DOMPurify.sanitize(markup),
  createScriptURL: ownScript,
});

function ownScript(address: string): string {
  const { origin, href } = new URL(address, document.baseURI);
  if (origin !== location.origin) throw new TypeError(`A script of ${origin} is not allowed`);
  return href;
}
