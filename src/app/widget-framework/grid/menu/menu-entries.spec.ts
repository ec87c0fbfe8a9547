/*
 * Checks how items described by an owner become menu entries, with a plain object as owner that
 * notes what its choose method is given. Items name the owner's methods as strings, so the tests
 * build the entries, run their actions where these matter, and compare what has arrived and in
 * which order.
 */
import { CellContextMenuEvent, Column, GridApi } from 'ag-grid-community';
import { ColumnMenuItem, ContextMenuItem, GridOwner } from '../grid-owner';
import { cellMenuEntries, ownerColumnEntries } from './menu-entries';

const texts = { TRADE: 'Trade', PROFILE: 'Profile' };
const row = { symbol: 'a' };
const event = { data: row } as CellContextMenuEvent;

/** Remembers with what its methods were called. */
const ownerOf = (items: readonly ContextMenuItem[], columnItems: readonly ColumnMenuItem[] = []) => {
  const calls: unknown[][] = [];
  const owner = {
    contextMenu: () => items,
    getColumnHeaderMenuItems: () => columnItems,
    choose: (...values: unknown[]) => calls.push(values),
    isOffered: (name: unknown) => name === 'profile',
    // Compares by identity: only the very event of the test counts as the row, and another
    // parameter comes back as its text.
    lists: (about: unknown) => [{ name: about === event ? 'of the row' : String(about) }],
  };
  return { owner: owner as GridOwner, calls };
};

describe('menu entries', () => {
  it('leave out what the owner does not offer, and show what is disabled', () => {
    const { owner } = ownerOf([
      { lanKey: 'TRADE', enableMenu: 'isOffered', menuEnableParams: 'trade' },
      { lanKey: 'PROFILE', enableMenu: 'isOffered', menuEnableParams: 'profile', disabled: true },
    ]);
    const entries = cellMenuEntries(owner, event, texts);
    expect(entries.map(({ name, disabled, cssClasses }) => [name, disabled, cssClasses])).toEqual([
      ['Profile', true, ['black-text']],
    ]);
  });

  it('give a method its parameters or, for a cell, the item itself; then the row', () => {
    const items: ContextMenuItem[] = [{ id: 1, callBackFn: 'choose' }, { callBackFn: 'choose', callBackParams: 7 }, {}];
    const { owner, calls } = ownerOf(items, [{ callBackFn: 'choose' }, { callBackFn: 'choose', callBackParams: 8 }]);
    const column = { api: {} as GridApi, column: {} as Column, context: {} };
    // The third item names no method, so its action is undefined and the optional call passes over
    // it without a trace in the calls.
    for (const { action } of cellMenuEntries(owner, event, texts)) action?.();
    for (const { action } of ownerColumnEntries(owner, column, texts)) action?.();
    // A cell's method gets two values, a column's only one, which is undefined without parameters
    // because the item doesn't stand in for them there.
    expect(calls).toEqual([[items[0], row], [7, row], [undefined], [8]]);
  });

  it('ask for submenus with their parameters or the event', () => {
    const { owner } = ownerOf([{ subMenu: 'lists' }, { subMenu: 'lists', subMenuParams: 'given' }]);
    const names = cellMenuEntries(owner, event, texts).map(({ subMenu }) => subMenu?.[0]?.name);
    expect(names).toEqual(['of the row', 'given']);
  });

  it('are none when the owner says nothing', () => {
    expect(cellMenuEntries({}, event, texts)).toEqual([]);
  });
});
