import { readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join, relative } from 'node:path';
import { OutputChunk, rolldown } from 'rolldown';
import { ROOT, run } from '../run/program';

/** What the bundler tells of its files: where they begin and what they import. */
interface BuildReport {
  readonly outputs: Readonly<
    Record<
      string,
      {
        readonly bytes: number;
        /** The source of a part that is loaded on demand. */
        readonly entryPoint?: string;
        readonly imports: readonly { readonly path: string; readonly kind: string }[];
      }
    >
  >;
}

const REPORT = 'browser-stats.json';
const SERVICE_WORKER = 'src/service-worker/ngsw-config.json';
/** What the bundler has left out is still named like a package. */
const LEFT_OUT = /^@?\w[\w-]*$/;
const FORMER_HASH = /-[\w-]{8}$/;
/** Libraries of this size stay files of their own. */
const LARGE = 200_000;

/**
 * What is joined, in the order in which it is loaded: whatever all the lists of a group need and no group before has.
 * Parts are named by their first source.
 */
const groups: Readonly<Record<string, readonly (readonly string[])[]>> = {
  session: [['stores/trading/login/trade-session-loader.service.ts']],
  frame: [['shell/workstation/workstation-layout.component.ts'], ['shell/main-layout/main-layout.component.ts']],
  start: [
    [
      'shell/look/control-look.ts',
      'shell/views/view-routes.ts',
      'watchlists/search/app-search.component.ts',
      'watchlists/page/watchlist-page.component.ts',
      'shell/header-panels/market-panel.component.ts',
      'widget-framework/workspace/velta-custom-layout.component.ts',
      'widget-framework/workspace/one-stop/one-stop-trading.component.ts',
    ],
  ],
  // Whatever phones have of a ticket in their frame, or they would load the rest with it.
  orders: [['shell/main-layout/main-layout.component.ts'], ['order-entry/lite-ticket/lite-order-ticket.component.ts']],
  tickets: [
    ['order-entry/lite-ticket/lite-order-ticket.component.ts'],
    ['order-entry/classic-ticket/order-ticket.component.ts'],
  ],
};

/**
 * The bundler cuts the program wherever two pages share something: over a hundred small files until the first page
 * stands, which pack badly and are asked for one by one. What is loaded together anyway is joined here. A program of its
 * own, because the bundler keeps its memory.
 */
async function joinFiles(folder: string): Promise<void> {
  const report = JSON.parse(readFileSync(join(folder, REPORT), 'utf8')) as BuildReport;
  rmSync(join(folder, REPORT));
  const groupOf = assignGroups(report);
  const main = readdirSync(folder).find(name => /^main-.+\.js$/.test(name));
  if (!main) throw new Error(`There is no program in ${folder}`);
  const bundle = await rolldown({
    input: join(folder, main),
    external: LEFT_OUT,
    preserveEntrySignatures: 'allow-extension',
  });
  const { output } = await bundle.generate({
    // Once more: names that are given for a whole file pack better.
    minify: true,
    entryFileNames: 'main-[hash].js',
    chunkFileNames: ({ name }) => `${name.replace(FORMER_HASH, '')}-[hash].js`,
    codeSplitting: {
      groups: [
        { name: 'main', tags: ['$initial'], priority: 1 },
        // Each group is complete in itself: nothing has to be taken along.
        {
          name: id => groupOf.get(basename(id)) ?? null,
          debugName: 'joined',
          includeDependenciesRecursively: false,
        },
      ],
    },
  });
  await bundle.close();
  const files = output.filter(file => file.type === 'chunk');
  for (const id of files.flatMap(({ moduleIds }) => moduleIds)) rmSync(join(folder, basename(id)), { force: true });
  for (const { fileName, code } of files) writeFileSync(join(folder, fileName), code);
  beginWith(files, main, folder);
  // It lists the files with their hashes.
  if ((await run('ngsw-config', [relative(ROOT, folder), SERVICE_WORKER])) !== 0)
    throw new Error('The service worker knows no files');
}

function beginWith(files: readonly OutputChunk[], former: string, folder: string): void {
  const page = join(folder, 'index.html');
  const main = files.find(({ isEntry }) => isEntry)?.fileName ?? former;
  writeFileSync(page, readFileSync(page, 'utf8').replaceAll(former, main));
}

/** By file. What a file imports stands in its own group or in one before, so that no two wait for each other. */
function assignGroups({ outputs }: BuildReport): ReadonlyMap<string, string> {
  const needsOf = (file: string, needs = new Set<string>()): ReadonlySet<string> => {
    if (needs.has(file) || !outputs[file]) return needs;
    needs.add(file);
    for (const { path, kind } of outputs[file].imports) if (kind === 'import-statement') needsOf(path, needs);
    return needs;
  };
  const parts = Object.entries(outputs).flatMap(([file, { entryPoint }]) =>
    entryPoint ? [{ entryPoint, needs: needsOf(file) }] : [],
  );
  const needsOfPart = (source: string) => {
    const part = parts.find(({ entryPoint }) => entryPoint === `src/app/${source}`);
    if (!part) throw new Error(`No part of the program begins with ${source}: see ${basename(import.meta.filename)}`);
    return [...part.needs];
  };
  const isShared = (file: string) => parts.filter(({ needs }) => needs.has(file)).length > 1;
  const isSmall = (file: string) =>
    [...needsOf(file)].every(need => isMain(need) || (outputs[need]?.bytes ?? 0) < LARGE);
  const groupOf = new Map<string, string>();
  for (const [name, lists] of Object.entries(groups)) {
    const [first = [], ...others] = lists.map(sources => sources.flatMap(needsOfPart));
    const common = first.filter(file => others.every(files => files.includes(file)));
    for (const file of common) if (!groupOf.has(file) && isShared(file) && isSmall(file)) groupOf.set(file, name);
  }
  return groupOf;
}

function isMain(file: string): boolean {
  return file.startsWith('main-');
}

const [folder] = process.argv.slice(2);
if (!folder) throw new Error('Which folder?');
await joinFiles(folder);
