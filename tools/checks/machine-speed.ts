/** What the work below takes on the machine on which our limits were set, while little else runs. */
const USUAL_MS = 12;
const ROUNDS = 9;

/**
 * What a time that has just been measured would be on the usual machine. Machines are shared, and some are slower: held
 * against a limit as it is, a time would judge the neighbours.
 */
export function atUsualSpeed(time: number): number {
  const rounds = Array.from({ length: ROUNDS }, timeOfWork).sort((a, b) => a - b);
  return time / Math.max(1, (rounds[ROUNDS >> 1] ?? 0) / USUAL_MS);
}

/** Objects, texts and sorting, as programs have them. */
function timeOfWork(): number {
  const startedMs = performance.now();
  const records = Array.from({ length: 20_000 }, (_, index) => ({ id: (index * 7919) % 20_011, name: `n${index}` }));
  const copies = JSON.parse(JSON.stringify(records)) as typeof records;
  copies.sort((a, b) => a.id - b.id || a.name.localeCompare(b.name));
  return performance.now() - startedMs;
}
