const WIDTH = 1600;
const HEIGHT = 620;
const ROWS = 34;
const COLUMNS = 84;

export const MESH_VIEW_BOX = `0 0 ${WIDTH} ${HEIGHT}`;

/** Draws a wire mesh, seen from low above it, like a surface of prices over time: the path of an SVG. */
export function wireMesh(): string {
  const rows = range(ROWS).map(row => line(range(COLUMNS).map(column => point(column, row))));
  const columns = range(COLUMNS).map(column => line(range(ROWS).map(row => point(column, row))));
  return [...rows, ...columns].join('');
}

function point(column: number, row: number): string {
  const depth = row / ROWS;
  const near = 0.34 + depth * depth * 1.5;
  const x = (column / COLUMNS - 0.5) * WIDTH * near * 1.5 + WIDTH / 2;
  const y = 130 + depth ** 1.7 * 520 - hill((column / COLUMNS) * 6.3, depth * 3) * 62 * near;
  return `${x.toFixed(1)} ${y.toFixed(1)}`;
}

function hill(x: number, z: number): number {
  const waves = Math.sin(x * 2.1 + z * 1.3) * 0.5 + Math.sin(x * 4.7 - z * 2.2 + 1) * 0.22;
  const swell = Math.cos(x * 1.1 - z * 3.1) * 0.34;
  return waves + swell + Math.exp(-((x - 4.6) ** 2) * 1.2 - (z - 1.2) ** 2 * 2) * 0.9;
}

function line(points: readonly string[]): string {
  return `M${points.join('L')}`;
}

function range(last: number): number[] {
  return Array.from({ length: last + 1 }, (_, index) => index);
}
