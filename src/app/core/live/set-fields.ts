/**
 * Writes several fields at once. Where the names are known, `Object.assign` is no help: it takes a misspelt one as a new
 * field, and what was meant never leaves.
 */
export function setFields<Entity extends object, Sources extends readonly Partial<Entity>[]>(
  entity: Entity,
  ...sources: { [Index in keyof Sources]: Known<Entity, Sources[Index]> }
): Entity {
  return Object.assign(entity, ...sources) as Entity;
}

type Known<Entity, Values> = Values & Readonly<Record<Exclude<NameIn<Values>, keyof Entity>, never>>;

/** Also one that only some of the possible values have. */
type NameIn<Values> = Values extends unknown ? keyof Values : never;
