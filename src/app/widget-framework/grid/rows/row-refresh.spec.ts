import { GridApi } from 'ag-grid-community';
import { RowRefresh } from './row-refresh';

const FRAME_MS = 16;

describe('RowRefresh', () => {
  const put = { exgStock: 'put' };
  const nodes = [{ exgStock: 'a' }, { exgStock: 'b' }, { shownEntities: [{ exgStock: 'call' }, put] }].map(data => ({
    data,
  }));
  const many = Array.from({ length: 20 }, (_, index) => ({ data: { exgStock: String(index) } }));
  let shown: readonly unknown[];
  let total: unknown;
  const api = {
    forEachNode: (see: (node: unknown) => void) => {
      shown.forEach(see);
    },
    getColumnState: () => [{ colId: 'price', sort: 'asc' }],
    getPinnedBottomRow: () => total,
    getRenderedNodes: () => shown,
    refreshClientSideRowModel: vi.fn(),
    refreshCells: vi.fn<(drawn: { rowNodes: unknown[] }) => void>(),
  };
  const grid = { api: undefined as GridApi | undefined, viewUpdateInterval: 100, focusedElement: null };
  const frames = {
    next: (draw: () => void) => {
      const timer = setTimeout(draw, FRAME_MS);
      return () => {
        clearTimeout(timer);
      };
    },
  };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    [shown, total] = [nodes, undefined];
    grid.api = api as unknown as GridApi;
  });
  afterEach(() => vi.useRealTimers());

  it('redraws once for many changes, and only the rows that changed', () => {
    const refresh = new RowRefresh(grid, frames);
    for (let change = 0; change < 10; change++) refresh.addKey('a');
    refresh.addKey('elsewhere');
    vi.advanceTimersByTime(100 + FRAME_MS);
    expect(api.refreshClientSideRowModel).toHaveBeenCalledExactlyOnceWith('sort');
    expect(api.refreshCells).toHaveBeenCalledExactlyOnceWith({ rowNodes: [nodes[0]] });
    vi.advanceTimersByTime(1000);
    expect(api.refreshCells).toHaveBeenCalledTimes(1);
  });

  it('redraws a row when one of the entities that it shows has changed', () => {
    const refresh = new RowRefresh(grid, frames);
    refresh.addRows([put]);
    vi.advanceTimersByTime(100 + FRAME_MS);
    expect(api.refreshCells).toHaveBeenCalledExactlyOnceWith({ rowNodes: [nodes[2]] });
  });

  it('spreads many rows over frames, the total last, and draws again what changes meanwhile', () => {
    [shown, total] = [many, { data: {} }];
    const refresh = new RowRefresh(grid, frames);
    refresh.addRows(many.map(({ data }) => data));
    vi.advanceTimersByTime(100 + FRAME_MS);
    refresh.addKey('0');
    vi.advanceTimersByTime(100 + FRAME_MS);
    const drawn = api.refreshCells.mock.calls.map(([{ rowNodes }]) => rowNodes);
    expect(drawn.flat()).toEqual([...many, total, many[0], total]);
    expect(Math.max(...drawn.map(({ length }) => length))).toBeLessThan(10);
  });

  it('keeps what changed before there was a grid', () => {
    grid.api = undefined;
    const refresh = new RowRefresh(grid, frames);
    refresh.addKey('a');
    vi.advanceTimersByTime(100);
    grid.api = api as unknown as GridApi;
    refresh.addKey('b');
    vi.advanceTimersByTime(100 + FRAME_MS);
    expect(api.refreshCells).toHaveBeenCalledWith({ rowNodes: nodes.slice(0, 2) });
  });
});
