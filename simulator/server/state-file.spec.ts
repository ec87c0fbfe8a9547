/*
 * Runs StateFile against real files in a temporary folder: a complete save and restore, a file
 * whose JSON breaks off, and a value of the wrong type. A fresh folder for each test keeps
 * leftovers from reaching the next one.
 */
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { StateFile } from './state-file';

describe('the state file', () => {
  let folder: string;
  const silent = (): void => undefined;

  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), 'brokerage-'));
  });

  afterEach(() => {
    rmSync(folder, { recursive: true });
  });

  // Holds one value and throws on anything but a number, which drives StateFile into the branch
  // that logs and carries on.
  const part = (start: unknown) => {
    let data = start;
    return {
      snapshot: () => data,
      restore: (saved: unknown) => {
        if (typeof saved !== 'number') throw new TypeError('no number');
        data = saved;
      },
    };
  };

  it('gives each part back what it saved', async () => {
    const path = join(folder, 'new', 'live.json');
    const state = new StateFile(path, silent);
    state.add('orders', part(7));
    // flush writes only while a timer is pending, so without this call nothing would reach the
    // disk.
    state.changed();
    await state.flush();
    const restored = part(0);
    new StateFile(path, silent).add('orders', restored);
    expect(restored.snapshot()).toBe(7);
    expect(readdirSync(join(folder, 'new'))).toEqual(['live.json']);
  });

  it('puts an unreadable file aside instead of writing over it', () => {
    const path = join(folder, 'live.json');
    writeFileSync(path, '{"orders":');
    new StateFile(path, silent).add('orders', part(0));
    expect(readdirSync(folder)).toEqual(['live.json.unreadable']);
  });

  it('keeps the start data of a part whose saved data has another shape', () => {
    const path = join(folder, 'live.json');
    writeFileSync(path, '{"orders":"seven"}');
    const orders = part(3);
    // restore throws before it assigns, so the 3 survives.
    new StateFile(path, silent).add('orders', orders);
    expect(orders.snapshot()).toBe(3);
  });
});
