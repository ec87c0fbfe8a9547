/** Ways to write the bytes of a cipher as text. */
export enum CipherEncoding {
  Hex = 'hex',
  Base64 = 'base64',
  Utf8 = 'utf8',
  Utf16 = 'utf16',
  Utf16BE = 'utf16be',
  Utf16LE = 'utf16le',
  Base64url = 'base64url',
}

const writers: Readonly<Record<CipherEncoding, (bytes: Uint8Array) => string>> = {
  [CipherEncoding.Hex]: toHex,
  [CipherEncoding.Base64]: toBase64,
  [CipherEncoding.Utf8]: bytes => new TextDecoder().decode(bytes),
  [CipherEncoding.Utf16]: bytes => new TextDecoder('utf-16be').decode(bytes),
  [CipherEncoding.Utf16BE]: bytes => new TextDecoder('utf-16be').decode(bytes),
  [CipherEncoding.Utf16LE]: bytes => new TextDecoder('utf-16le').decode(bytes),
  [CipherEncoding.Base64url]: bytes => toBase64(bytes).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', ''),
};

export function writeBytes(bytes: Uint8Array, encoding: CipherEncoding): string {
  return writers[encoding](bytes);
}

export function toHex(bytes: Uint8Array): string {
  return Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('');
}

export function toBase64(bytes: Uint8Array): string {
  return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''));
}

/** Throws for a text that is no Base64. */
export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text), character => character.charCodeAt(0));
}
