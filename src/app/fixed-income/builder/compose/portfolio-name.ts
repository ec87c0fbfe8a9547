const NAMED = 2;

/** Such as "Alpha & Beta & ...": what it is made of, in the order of the choice. */
export function portfolioName(parts: readonly string[]): string {
  return [...parts.slice(0, NAMED), ...(parts.length > NAMED ? ['...'] : [])].join(' & ');
}
