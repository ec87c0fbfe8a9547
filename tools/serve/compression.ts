/*
 * Compresses a response body with Brotli or gzip and reports the encoding used, or hands the body
 * back unchanged.
 */
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const SMALLEST_WORTH_BYTES = 1024;
const COMPRESSIBLE = /^(text\/|application\/(json|manifest\+json|wasm)|image\/(svg|x-icon))/;
const BROTLI = { params: { [constants.BROTLI_PARAM_QUALITY]: 7 } };

const compress = {
  br: (body: Buffer) => promisify(brotliCompress)(body, BROTLI),
  gzip: (body: Buffer) => promisify(gzip)(body),
};
type Encoding = keyof typeof compress;

export interface Packed {
  readonly body: Buffer;
  readonly encoding?: Encoding;
}

/** Packs answers in the best form that the browser takes. */
export async function pack(body: Buffer, type: string, accepted: string): Promise<Packed> {
  // The order of this list decides, not that of the browser: "gzip, br" still gives br.
  const encoding = (['br', 'gzip'] as const).find(name => accepted.includes(name));
  // Without an encoding in the result, the body is the very buffer that came in.
  if (!encoding || body.length < SMALLEST_WORTH_BYTES || !COMPRESSIBLE.test(type)) return { body };
  return { body: await compress[encoding](body), encoding };
}
