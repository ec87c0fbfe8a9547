/** A copy of everything that is data in a value; functions, classes and entities are shared. */
export function deepCopy<T>(value: T): T {
  if (Array.isArray(value)) return value.map(item => deepCopy<unknown>(item)) as T;
  if (typeof value !== 'object' || value === null || Object.getPrototypeOf(value) !== Object.prototype) return value;
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, deepCopy<unknown>(member)])) as T;
}
