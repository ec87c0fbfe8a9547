import { ResearchCategory } from '@app/stores/market-data/master-data/master-data-type';

/** An id of a category ("1") or of one of its parts ("1/11"), as the field for them holds it. */
type Ticked = readonly string[];

interface Part {
  readonly id: string;
  readonly longDesc: string;
}

export interface CategoryEntry extends Part {
  readonly parts: readonly Part[];
}

export function categoryEntries(categories: Readonly<Record<string, ResearchCategory>>): readonly CategoryEntry[] {
  return Object.entries(categories).map(([id, { longDesc, subCategoryMap }]) => ({
    id,
    longDesc: longDesc ?? id,
    parts: Object.entries(subCategoryMap).map(([part, { longDesc: name }]) => ({
      id: `${id}/${part}`,
      longDesc: name ?? part,
    })),
  }));
}

export function allOf(entries: readonly CategoryEntry[]): Ticked {
  return entries.flatMap(({ id, parts }) => [id, ...parts.map(part => part.id)]);
}

/** A category takes its parts along, and is ticked itself as long as all of them are. */
export function tick(entries: readonly CategoryEntry[], before: Ticked, after: Ticked): Ticked {
  const toggled = [...before, ...after].find(id => before.includes(id) !== after.includes(id));
  return entries.flatMap(({ id, parts }) => {
    const ids = parts.map(part => part.id);
    const left = id === toggled ? (after.includes(id) ? ids : []) : ids.filter(part => after.includes(part));
    const isWhole = ids.length ? left.length === ids.length : after.includes(id);
    return [...(isWhole ? [id] : []), ...left];
  });
}

/** Whole categories by their own names, others by those of their parts. Nothing where everything is ticked. */
export function namesOf(entries: readonly CategoryEntry[], ticked: Ticked): string | undefined {
  const isTicked = ({ id }: Part) => ticked.includes(id);
  if (entries.every(isTicked)) return undefined;
  const shown = entries.flatMap(entry => (isTicked(entry) ? [entry] : entry.parts.filter(isTicked)));
  return shown.map(({ longDesc }) => longDesc).join(', ');
}

/**
 * What the back end is asked for: whole categories, or single parts as soon as one category has only some of them. Nothing
 * where it has no categories.
 */
export function categoryTerm(
  entries: readonly CategoryEntry[],
  ticked: Ticked,
): { readonly CAT?: readonly string[]; readonly SCAT?: readonly string[] } {
  if (entries.length === 0) return {};
  const isPartly = entries.some(
    ({ id, parts }) => !ticked.includes(id) && parts.some(part => ticked.includes(part.id)),
  );
  if (!isPartly) return { CAT: entries.filter(({ id }) => ticked.includes(id)).map(({ id }) => id) };
  const parts = entries.flatMap(entry => entry.parts).filter(({ id }) => ticked.includes(id));
  return { SCAT: parts.map(({ id }) => id.slice(id.indexOf('/') + 1)) };
}
