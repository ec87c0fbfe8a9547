import 'fake-indexeddb/auto';
import { encryptEcb } from './aes-ecb';
import { CipherEncoding } from './byte-text';
import { DeviceCipher } from './device-cipher';
import { hashText } from './password-hash';

describe('hashes and ciphers', () => {
  it('hashes a password as the trade back end does', async () => {
    expect(await hashText('secret-1', 'ABCDEFGH')).toBe(
      'ee19a3fc0ad96cc44b1087d2d28dc2bfb7c59fb56c2051d70990a5e65204f316' +
        '0efe5ad4cce94cb9e122ff0377305d5f076ac2b24bca2ad3e3f010d701b94508',
    );
  });

  it.each([
    ['exactly 16 bytes', '0123456789abcdef', '6d590d1acd26ab609e16be0842a77e63377222e061a924c591cd9c27ea163ed4'],
    ['مرحبا', '0123456789abcdef0123456789abcdef', 'c1ad09251667665f9ed5891f779b627e'],
  ])('encrypts "%s" block by block', async (text, key, cipher) => {
    expect(await encryptEcb(text, key, CipherEncoding.Hex)).toBe(cipher);
  });

  it('writes a cipher for use in an address', async () => {
    const [plain, forUrl] = await Promise.all(
      [CipherEncoding.Base64, CipherEncoding.Base64url].map(encoding => encryptEcb('a', '0123456789abcdef', encoding)),
    );
    expect(forUrl).toBe(plain?.replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, ''));
  });

  it('reads on this device what was written on it, also after a restart', async () => {
    const record = await new DeviceCipher().encrypt('sara');
    expect(record).toMatch(/^v1:/);
    expect(record).not.toBe(await new DeviceCipher().encrypt('sara'));
    expect(await new DeviceCipher().decrypt(record)).toBe('sara');
  });

  it.each(['v1:AAAA', 'v1:no base64!', 'U2FsdGVkX18=', ''])(
    'takes the unreadable record "%s" for none',
    async record => {
      expect(await new DeviceCipher().decrypt(record)).toBeNull();
    },
  );
});
