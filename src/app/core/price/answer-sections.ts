/** The records of a list section. Anything else in it is dropped, and a section that is no list holds none. */
export function recordsIn<T extends object>(section: unknown): readonly T[] {
  return Array.isArray(section)
    ? section.filter((entry): entry is T => typeof entry === 'object' && entry !== null)
    : [];
}
