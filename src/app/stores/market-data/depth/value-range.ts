/** Bars are between these widths, in per cent. */
const SMALLEST_BAR = 10;
const LARGEST_BAR = 90;

/** Smallest and largest positive value seen. The first one sets both ends; they never come closer again. */
export class ValueRange {
  min = Infinity;
  max = 0;

  widen(value: number): void {
    if (!(value > 0)) return;
    this.min = Math.min(this.min, value);
    this.max = Math.max(this.max, value);
  }

  /** Width of the bar that stands for a value. */
  barOf(value: number): number {
    if (this.max <= this.min) return LARGEST_BAR;
    const scale = (LARGEST_BAR - SMALLEST_BAR) / (this.max - this.min);
    return Math.round((Math.max(value, this.min) - this.min) * scale + SMALLEST_BAR);
  }
}
