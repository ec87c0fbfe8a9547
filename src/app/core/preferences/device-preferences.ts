import { Injectable, inject } from '@angular/core';
import { PreferenceNode, preferenceNodes } from '@protocol/services/search-services';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { PreferenceTree, isBranch } from './preference-tree';

export interface DeviceCopy {
  readonly nodes: PreferenceTree;
  /** What the server had not confirmed when the copy was made. */
  readonly unsaved: readonly PreferenceNode[];
}

/** Keeps a copy of each user's preferences on the device, under the name that he has there. */
@Injectable({ providedIn: 'root' })
export class DevicePreferences {
  private readonly cacheService = inject(CacheService);

  store(owner: string, copy: DeviceCopy): void {
    void this.cacheService.put({ ...entryOf(owner), data: copy });
  }

  /** Null when there is none, or none that can be read. */
  async load(owner: string): Promise<DeviceCopy | null> {
    const copy = await this.cacheService.find(entryOf(owner));
    return readCopy(copy);
  }
}

function entryOf(owner: string) {
  return { token: `preferences|${owner}`, category: CacheCategory.Persistant };
}

function readCopy(copy: unknown): DeviceCopy | null {
  if (!isBranch(copy) || !isBranch(copy['nodes'])) return null;
  const { nodes, unsaved } = copy;
  const names = preferenceNodes.filter(name => isBranch(nodes[name]));
  return {
    nodes: Object.fromEntries(names.map(name => [name, nodes[name]])) as PreferenceTree,
    unsaved: Array.isArray(unsaved) ? names.filter(name => unsaved.includes(name)) : [],
  };
}
