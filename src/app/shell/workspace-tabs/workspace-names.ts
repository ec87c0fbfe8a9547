const DEFAULT_NAME = /^Workspace (\d+)$/;
/** Members of the preference that are no names of the user's. */
const RESERVED = ['__proto__'];

interface NamedWorkspace {
  readonly id: string;
  readonly config: { readonly name?: string };
}

/** Workspaces are kept by their names, in English until the user gives them others. */
export function defaultName(number: number): string {
  return `Workspace ${number}`;
}

/** The name in the language of the user. */
export function shownName(name: string, word: string): string {
  return name.replace(DEFAULT_NAME, `${word} $1`);
}

/** The number of the next workspace: it was never given before, and neither was the name that goes with it. */
export function nextNumber(counters: readonly number[], workspaces: readonly NamedWorkspace[]): number {
  const used = workspaces.map(({ id }) => Number(id.split('~')[1]) || 0);
  const names = new Set(workspaces.map(({ config }) => config.name));
  let number = Math.max(0, ...counters, ...used) + 1;
  while (names.has(defaultName(number))) number++;
  return number;
}

/** A name under which another workspace is kept would replace that workspace. */
export function isFreeName(name: string, taken: readonly (string | undefined)[]): boolean {
  return name !== '' && !RESERVED.includes(name) && !taken.includes(name);
}

/** For what an older version has stored under one name twice. */
export function uniqueName(name: string, taken: readonly (string | undefined)[]): string {
  let unique = name;
  for (let count = 2; !isFreeName(unique, taken); count++) unique = `${name} (${count})`;
  return unique;
}
