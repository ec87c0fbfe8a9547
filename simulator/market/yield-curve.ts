import { SeededRandom } from '../clock/random';
import { BondTerms } from './listing';
import { bondPrice } from './bond-pricing';
import { DAY_MS } from './trading-calendar';

const YEAR_MS = 365.25 * DAY_MS;
const START_LEVEL = 3.6;
const HISTORY_DAYS = 800;
/** How far the level moves in a day, in percentage points. */
const DAILY_MOVE = 0.03;

/** Yearly yields by maturity. One level moves all bonds together; it is a function of the date, never drawn live. */
export class YieldCurve {
  private readonly levels: number[] = [START_LEVEL];

  constructor(
    random: SeededRandom,
    private readonly start: number,
  ) {
    for (let day = 1; day < HISTORY_DAYS; day++) {
      const level = (this.levels[day - 1] ?? START_LEVEL) + DAILY_MOVE * random.normal();
      this.levels.push(Math.min(7, Math.max(0.5, level)));
    }
  }

  /** Quoted price of a bond at that time. */
  price(terms: BondTerms, time: number): number {
    const years = Math.max(0, (terms.maturity - time) / YEAR_MS);
    const slope = 0.9 * (1 - Math.exp(-years / 4));
    return bondPrice(terms, this.level(time) + slope + terms.spread, time);
  }

  private level(time: number): number {
    const daysBack = (this.start - time) / DAY_MS;
    if (daysBack < 0) return START_LEVEL + 0.1 * Math.sin(daysBack * 5);
    const day = Math.floor(daysBack);
    const newer = this.levels[Math.min(day, HISTORY_DAYS - 1)] ?? START_LEVEL;
    const older = this.levels[Math.min(day + 1, HISTORY_DAYS - 1)] ?? START_LEVEL;
    return newer + (older - newer) * (daysBack - day);
  }
}
