import { isRecord } from '@protocol/json';
import { PreferenceNode, preferenceNodes } from '@protocol/services/search-services';
import type { SavedPart } from '../../server/environment';

export type NodeVersions = Readonly<Partial<Record<PreferenceNode, number>>>;
type Nodes = Partial<Record<PreferenceNode, Readonly<Record<string, unknown>>>>;

/** The preferences of every customer: four nodes, each saved whole, and the last save of a node wins. */
export class PreferenceStore implements SavedPart {
  private readonly nodesByUser = new Map<string, Nodes>();

  /** The nodes whose version is above the one that the client holds; a node that it does not name counts as 0. */
  newerThan(userId: string, versions: NodeVersions): Nodes {
    const nodes = this.nodesByUser.get(userId) ?? {};
    return Object.fromEntries(
      Object.entries(nodes).filter(([name, node]) => versionOf(node) > (versions[name as PreferenceNode] ?? 0)),
    );
  }

  node(userId: string, name: PreferenceNode): Readonly<Record<string, unknown>> | undefined {
    return this.nodesByUser.get(userId)?.[name];
  }

  /** Takes the nodes of a save; false when it holds none that can be stored. */
  save(userId: string, update: Readonly<Record<string, unknown>>): boolean {
    const names = preferenceNodes.filter(name => name in update);
    const stored = { ...this.nodesByUser.get(userId) };
    for (const name of names) {
      const node = update[name];
      if (!isRecord(node)) return false;
      stored[name] = withNewVersion(node, versionOf(stored[name]));
    }
    if (names.length > 0) this.nodesByUser.set(userId, stored);
    return names.length > 0;
  }

  clear(): void {
    this.nodesByUser.clear();
  }

  snapshot(): unknown {
    return Object.fromEntries(this.nodesByUser);
  }

  restore(data: unknown): void {
    if (!isRecord(data)) throw new TypeError('Preferences are a record by user');
    this.clear();
    for (const [userId, nodes] of Object.entries(data)) {
      if (isRecord(nodes)) this.nodesByUser.set(userId, readNodes(nodes));
    }
  }
}

function readNodes(saved: Readonly<Record<string, unknown>>): Nodes {
  const nodes: Nodes = {};
  for (const name of preferenceNodes) {
    const node = saved[name];
    if (isRecord(node)) nodes[name] = node;
  }
  return nodes;
}

/** A save from a device that was behind still has to reach the others, so the version never falls. */
function withNewVersion(node: Readonly<Record<string, unknown>>, versionBefore: number): Record<string, unknown> {
  return versionOf(node) > versionBefore ? node : { ...node, version: String(versionBefore + 1) };
}

function versionOf(node: Readonly<Record<string, unknown>> | undefined): number {
  const version = Number(node?.['version']);
  return Number.isFinite(version) ? version : 0;
}

/** "w12,s3,p8", as the price login sends it: watchlists, shared preferences and those of the web edition. */
export function readLoginVersions(text: string): NodeVersions {
  const names: Readonly<Record<string, PreferenceNode>> = { w: 'watchList', s: 'sharedPreferences', p: 'WEB' };
  return readVersions(text, part => [names[part.charAt(0)], part.slice(1)]);
}

/** "watchList:12,MOB:0", as the profile request sends it. */
export function readNamedVersions(text: string): NodeVersions {
  return readVersions(text, part => {
    const [name, version = ''] = part.split(':');
    return [preferenceNodes.find(node => node === name), version];
  });
}

function readVersions(text: string, read: (part: string) => [PreferenceNode | undefined, string]): NodeVersions {
  const versions: Partial<Record<PreferenceNode, number>> = {};
  for (const part of text.split(',')) {
    const [node, version] = read(part);
    if (node && Number.isFinite(Number(version))) versions[node] = Number(version);
  }
  return versions;
}
