import { DestroyRef, Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { PAGE_CHANNEL } from '../platform/browser';
import { PreferenceTree, isBranch } from './preference-tree';

/** The nodes that a page has changed, and whose they are. */
interface PeerSave {
  readonly owner: string;
  readonly nodes: PreferenceTree;
}

/** Tells the other pages of the same browser what is saved here, or their next save would take it back. */
@Injectable({ providedIn: 'root' })
export class PreferencePeers {
  readonly saves = new Subject<PeerSave>();

  private readonly channel = inject(PAGE_CHANNEL)('preferences');

  constructor() {
    this.channel.onmessage = ({ data }: MessageEvent<unknown>) => {
      if (isSave(data)) this.saves.next(data);
    };
    inject(DestroyRef).onDestroy(() => {
      this.channel.close();
    });
  }

  tell(save: PeerSave): void {
    this.channel.postMessage(save);
  }
}

/** Another page may run another version. */
function isSave(data: unknown): data is PeerSave {
  return isBranch(data) && typeof data['owner'] === 'string' && isBranch(data['nodes']);
}
