import { Branch, isBranch } from './preference-tree';

/** Prepares the watchlists for the server: without members that were taken back, and without lists that have no id. */
export function tidyWatchlists(node: Branch | undefined): void {
  if (!node) return;
  const lists = node['sharedWatchlists'];
  if (Array.isArray(lists)) node['sharedWatchlists'] = lists.filter(list => isBranch(list) && list['id']);
  removeEmptyMembers(node);
}

/** A column has been renamed since some of the lists were saved that are sorted by it. */
export function renameSortColumns(node: Branch | undefined): void {
  for (const list of branchesIn(node?.['sharedWatchlists'])) {
    for (const view of branchesIn(list['propsForMobileWlType'])) {
      if (view['sortColumnID'] === 'lastTradePrice') view['sortColumnID'] = 'updatedLastTradePrice';
    }
  }
}

function branchesIn(value: unknown): readonly Branch[] {
  return isBranch(value) ? Object.values(value).filter(isBranch) : [];
}

function removeEmptyMembers(branch: Branch): void {
  for (const [name, value] of Object.entries(branch)) {
    if (isBranch(value)) removeEmptyMembers(value);
    else if ((value === null || value === undefined) && !Array.isArray(branch)) delete branch[name];
  }
}
