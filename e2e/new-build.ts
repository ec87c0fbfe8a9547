import { createHash } from 'node:crypto';
import { readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const HASHED_NAME = /^[\w-]+-[\w-]{8}(?<!-sw)\.(js|css)$/;
const HASH = /[\w-]{8}(?=\.\w+$)/;
const ANY_NAME = /[\w-]+\.(js|css)\b/g;

/** Puts a newer build in place of the one in this folder, as a release does: its files have other names, the old ones are gone. */
export function publishNewBuild(folder: string): void {
  const names = readdirSync(folder).filter(name => /\.(js|css|html|json)$/.test(name));
  const newNames = new Map(names.filter(name => HASHED_NAME.test(name)).map(name => [name, withOtherHash(name)]));
  const rename = (text: string) => text.replace(ANY_NAME, name => newNames.get(name) ?? name);
  for (const name of names) {
    const text = readFileSync(join(folder, name), 'utf8');
    rmSync(join(folder, name));
    writeFileSync(join(folder, newNames.get(name) ?? name), rename(text));
  }
  const list = join(folder, 'ngsw.json');
  writeFileSync(list, withNewHashes(readFileSync(list, 'utf8'), folder));
}

function withOtherHash(name: string): string {
  return name.replace(HASH, hash => [...hash].reverse().join(''));
}

/** The service worker takes no file whose content is another one than the list says. */
function withNewHashes(list: string, folder: string): string {
  const manifest = JSON.parse(list) as { readonly hashTable: Readonly<Record<string, string>> };
  const hashes = Object.keys(manifest.hashTable).map(path => {
    const content = readFileSync(join(folder, path));
    return [path, createHash('sha1').update(content).digest('hex')] as const;
  });
  return JSON.stringify({ ...manifest, timestamp: Date.now(), hashTable: Object.fromEntries(hashes) });
}
