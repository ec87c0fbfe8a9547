/*
 * Estimates what responses weigh on their way to a browser, by packing their bodies here with
 * Brotli at its best quality instead of measuring the traffic.
 */
import { brotliCompressSync, constants } from 'node:zlib';
import { Response } from 'playwright-core';

const PACKED_ALREADY = /\.(woff2|png|jpg|ico)$/;

/** As a web host sends a file that it has packed once. */
async function packedKb(response: Response): Promise<number> {
  const body = await response.body();
  const options = { params: { [constants.BROTLI_PARAM_QUALITY]: constants.BROTLI_MAX_QUALITY } };
  // Only the path decides, so `logo.png?v=2` still counts as packed already.
  const { pathname } = new URL(response.url());
  return (PACKED_ALREADY.test(pathname) ? body : brotliCompressSync(body, options)).length / 1000;
}

/** In kilobytes. */
export async function sizeOf(responses: readonly Response[]): Promise<number> {
  const sizes = await Promise.all(responses.map(packedKb));
  // Rounds the sum, not its parts: three files of 0.4 give 1, not 0.
  return Math.round(sizes.reduce((sum, size) => sum + size, 0));
}
