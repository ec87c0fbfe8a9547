import { GridApi } from 'ag-grid-community';
import { RowRefresh } from './row-refresh';

describe('RowRefresh', () => {
  const put = { exgStock: 'put' };
  const nodes = [{ exgStock: 'a' }, { exgStock: 'b' }, { shownEntities: [{ exgStock: 'call' }, put] }].map(data => ({
    data,
  }));
  const api = {
    forEachNode: (see: (node: unknown) => void) => {
      nodes.forEach(see);
    },
    getColumnState: () => [{ colId: 'price', sort: 'asc' }],
    getPinnedBottomRow: () => undefined,
    refreshClientSideRowModel: vi.fn(),
    refreshCells: vi.fn(),
  };
  const grid = { api: undefined as GridApi | undefined, viewUpdateInterval: 100, focusedElement: null };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    grid.api = api as unknown as GridApi;
  });
  afterEach(() => vi.useRealTimers());

  it('redraws once for many changes, and only the rows that changed', () => {
    const refresh = new RowRefresh(grid);
    for (let change = 0; change < 10; change++) refresh.addKey('a');
    refresh.addKey('elsewhere');
    vi.advanceTimersByTime(100);
    expect(api.refreshClientSideRowModel).toHaveBeenCalledExactlyOnceWith('sort');
    expect(api.refreshCells).toHaveBeenCalledExactlyOnceWith({ rowNodes: [nodes[0]] });
    vi.advanceTimersByTime(1000);
    expect(api.refreshCells).toHaveBeenCalledTimes(1);
  });

  it('redraws a row when one of the entities that it shows has changed', () => {
    const refresh = new RowRefresh(grid);
    refresh.addRows([put]);
    vi.advanceTimersByTime(100);
    expect(api.refreshCells).toHaveBeenCalledExactlyOnceWith({ rowNodes: [nodes[2]] });
  });

  it('keeps what changed before there was a grid', () => {
    grid.api = undefined;
    const refresh = new RowRefresh(grid);
    refresh.addKey('a');
    vi.advanceTimersByTime(100);
    grid.api = api as unknown as GridApi;
    refresh.addKey('b');
    vi.advanceTimersByTime(100);
    expect(api.refreshCells).toHaveBeenCalledWith({ rowNodes: nodes.slice(0, 2) });
  });
});
