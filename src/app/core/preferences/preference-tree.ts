/** Anything that has members: a node, a group, a list of watchlists. */
export type Branch = Record<string, unknown>;

export type PreferenceTree = Readonly<Record<string, Branch>>;

export function isBranch(value: unknown): value is Branch {
  return typeof value === 'object' && value !== null;
}

/** What stands at a dotted path; undefined when nothing does. */
export function readPath(tree: Branch, path: string): unknown {
  let value: unknown = tree;
  for (const name of path.split('.')) value = childOf(value, name);
  return value;
}

/** Writes a value at a dotted path and makes what is missing on the way; false when it stands there already. */
export function writePath(tree: Branch, path: string, value: unknown): boolean {
  const names = path.split('.');
  const leaf = names.pop() ?? '';
  let target = tree;
  for (const name of names) {
    const child = childOf(target, name);
    target = isBranch(child) ? child : (target[name] = {});
  }
  const current = childOf(target, leaf);
  // An empty value may stand for "never chosen", so choosing it counts as a change.
  if (current && isSame(current, value)) return false;
  target[leaf] = value;
  return true;
}

/** Counts up the versions of the node in which a path ends and of the group inside it, if it leads through one. */
export function raiseVersions(tree: Branch, path: string): void {
  const [node = '', group, ...rest] = path.split('.');
  raiseVersion(childOf(tree, node));
  if (group && rest.length > 0) raiseVersion(childOf(childOf(tree, node), group));
}

/** The version of a node or group; 0 when it has none. */
export function versionOf(branch: unknown): number {
  return Number(childOf(branch, 'version')) || 0;
}

/** Lists have no versions: as JSON they would lose them. */
function raiseVersion(branch: unknown): void {
  if (isBranch(branch) && !Array.isArray(branch)) branch['version'] = getIncrementedVersion(versionOf(branch));
}

function getIncrementedVersion(version: number): string {
  return String(version + 1);
}

function childOf(value: unknown, name: string): unknown {
  return isBranch(value) && Object.hasOwn(value, name) ? value[name] : undefined;
}

function isSame(current: unknown, value: unknown): boolean {
  if (!Array.isArray(current) || !Array.isArray(value)) return current === value;
  return current.length === value.length && current.every((entry, index) => entry === value[index]);
}
