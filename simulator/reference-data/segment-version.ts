/** Leaves room for raised versions, and stays a number that every client can read. */
const RANGE = 1_000_000_007;

/**
 * A version that follows from the records themselves: whoever changes a table cannot forget to raise it. Clients only
 * ask whether a version differs from the one that they hold.
 */
export function segmentVersion(records: readonly unknown[]): number {
  const text = JSON.stringify(records);
  let version = 1;
  for (let index = 0; index < text.length; index++) version = (version * 31 + text.charCodeAt(index)) % RANGE;
  return version;
}
