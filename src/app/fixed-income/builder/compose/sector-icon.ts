const sectors: ReadonlySet<number> = new Set([10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60]);

/** Empty for a sector without an icon. */
export function sectorIcon(code: string): string {
  return sectors.has(Number(code)) ? `uni-industry-${code}` : '';
}
