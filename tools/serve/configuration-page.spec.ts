/*
 * Holds CONFIGURATION.md against the source, so that a new setting or path suffix without an entry
 * there fails a test. Interfaces are gone at run time, so the setting names are taken from the
 * source text by patterns; the suffixes are imported.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Channels } from '../../protocol/codes/connections';
import { channelSuffixes } from '../../src/app/core/configuration/connection-address';
import { ROOT } from '../run/program';

it('tells of every setting that the client reads', () => {
  const read = (file: string) => readFileSync(join(ROOT, file), 'utf8');
  const types = read('src/app/core/configuration/app-config.ts');
  const sections = ['BuildParams', 'CustomisationConfigs', 'InstitutionParams', 'AppConfig'];
  const settings = sections.flatMap(name => {
    // The match ends at the first closing brace that starts a line, so indented braces of nested
    // types do not cut it short.
    const [body = ''] = new RegExp(`interface ${name} \\{[\\s\\S]*?\\n\\}`).exec(types) ?? [];
    // Exactly two spaces of indentation: members of nested types are not collected.
    return [...body.matchAll(/^ {2}readonly (\w+)\?/gm)].map(([, setting = '']) => setting);
  });
  const [hosts = ''] = /type ConnectionKey =[^;]*/.exec(types) ?? [];
  settings.push(...[...hosts.matchAll(/'(\w+)'/g)].map(([, host = '']) => host));
  const paths = read('src/app/constants/institution-config-keys.ts').matchAll(/ = '([\w|]+)'/g);
  // A path written 'a|b' is looked for as `a.b`.
  settings.push(...[...paths].map(([, path = '']) => path.replaceAll('|', '.')));
  const page = read('CONFIGURATION.md');
  // Guards the patterns: if they stopped matching, an empty list would pass the next check.
  expect(settings.length).toBeGreaterThan(70);
  expect(settings.filter(setting => !page.includes(`\`${setting}\``))).toEqual([]);
});

it('tells what is added to the host of each back end', () => {
  const page = readFileSync(join(ROOT, 'CONFIGURATION.md'), 'utf8');
  const unasked = [Channels.VeltaMonitorBE, Channels.StaticMetaApi, Channels.PriceAuthApi].map(String);
  const paths = Object.entries(channelSuffixes).filter(([channel]) => !unasked.includes(channel));
  expect(paths.filter(([, path]) => !page.includes(`: \`${path}\``))).toEqual([]);
});
