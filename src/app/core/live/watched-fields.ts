import { LiveEntity } from './live-entity';

/** Not enumerable, so that copies take the fields and leave this. */
const VALUES = Symbol('values');

interface Watched extends LiveEntity {
  [VALUES]: Record<string, unknown>;
}

const descriptors = new Map<string, PropertyDescriptor>();

/**
 * Gives the entity these fields with their values. Whoever writes one of them under its plain name, from anywhere,
 * wakes every template and computation that has read one: forms edit such an entity together.
 */
export function watchFields(entity: LiveEntity, fields: object): void {
  const watched = entity as Watched;
  if (!Object.hasOwn(watched, VALUES)) Object.defineProperty(watched, VALUES, { value: {} });
  Object.assign(watched[VALUES], fields);
  for (const name of Object.keys(fields)) Object.defineProperty(watched, name, descriptorOf(name));
}

/** One accessor a name serves all entities: they then share their shape, which keeps reading them fast. */
function descriptorOf(name: string): PropertyDescriptor {
  let descriptor = descriptors.get(name);
  if (!descriptor) {
    descriptor = {
      enumerable: true,
      configurable: true,
      get(this: Watched): unknown {
        return this.live()[VALUES][name];
      },
      set(this: Watched, value: unknown): void {
        if (Object.is(this[VALUES][name], value)) return;
        this[VALUES][name] = value;
        this.wake();
      },
    };
    descriptors.set(name, descriptor);
  }
  return descriptor;
}
