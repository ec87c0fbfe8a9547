/** Missing in Safari before 18, the last one of many iPhones. */
if (!('parse' in URL)) Object.assign(URL, { parse: parseAddress });

function parseAddress(address: string | URL, base?: string | URL): URL | null {
  try {
    return new URL(address, base);
  } catch {
    return null;
  }
}
