import { existsSync, readFileSync, renameSync } from 'node:fs';
import { mkdir, rename, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { SavedPart, SavedState } from './environment';
import type { Log } from './log';

const WRITE_DELAY_MS = 1000;

/** Keeps the saved parts of an environment in one JSON file, which is replaced as a whole. */
export class StateFile implements SavedState {
  private readonly parts = new Map<string, SavedPart>();
  private readonly found: Readonly<Record<string, unknown>>;
  private timer: NodeJS.Timeout | undefined;
  private writing: Promise<void> = Promise.resolve();

  constructor(
    private readonly path: string,
    private readonly log: Log,
  ) {
    this.found = this.read();
  }

  add(name: string, part: SavedPart): void {
    this.parts.set(name, part);
    if (!(name in this.found)) return;
    try {
      part.restore(this.found[name]);
    } catch (error) {
      this.log(`"${name}" of ${this.path} can't be used and starts anew: ${String(error)}`);
    }
  }

  changed(): void {
    this.timer ??= setTimeout(() => void this.flush(), WRITE_DELAY_MS);
  }

  /** Writes what is not written yet. */
  flush(): Promise<void> {
    if (this.timer) {
      clearTimeout(this.timer);
      this.timer = undefined;
      this.writing = this.writing.then(() => this.write());
    }
    return this.writing;
  }

  private async write(): Promise<void> {
    try {
      const parts = [...this.parts].map(([name, part]) => [name, part.snapshot()]);
      // All parts are written down at one moment, so that they agree with each other.
      const content = JSON.stringify(Object.fromEntries(parts));
      await mkdir(dirname(this.path), { recursive: true });
      await writeFile(`${this.path}.new`, content, { mode: 0o600 });
      await rename(`${this.path}.new`, this.path);
    } catch (error) {
      this.log(`The state could not be saved to ${this.path}: ${String(error)}`);
    }
  }

  /** A file that can't be read is put aside, so that the next save doesn't destroy it. */
  private read(): Readonly<Record<string, unknown>> {
    if (!existsSync(this.path)) return {};
    try {
      const content: unknown = JSON.parse(readFileSync(this.path, 'utf8'));
      if (typeof content === 'object' && content !== null) return content as Record<string, unknown>;
      throw new Error('no object');
    } catch (error) {
      renameSync(this.path, `${this.path}.unreadable`);
      this.log(`${this.path} can't be read and was put aside: ${String(error)}`);
      return {};
    }
  }
}

/** For tests and short demonstrations: nothing outlives the program. */
export const memoryState: SavedState = { add: () => undefined, changed: () => undefined };
