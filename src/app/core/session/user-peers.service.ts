import { DestroyRef, Injectable, inject } from '@angular/core';
import { Subject, filter, firstValueFrom, map, merge, timer } from 'rxjs';
import { PAGE_CHANNEL, PageChannel } from '../platform/browser';

/** One thing that a user does. It is told to the other pages of the same browser, and heard from them. */
class PeerSignal {
  /** Who has done it on another page. */
  readonly heard = new Subject<string>();

  private readonly channel: PageChannel;

  constructor(name: string) {
    this.channel = inject(PAGE_CHANNEL)(name);
    this.channel.onmessage = ({ data }: MessageEvent<unknown>) => {
      if (typeof data === 'string') this.heard.next(data);
    };
    inject(DestroyRef).onDestroy(() => {
      this.channel.close();
    });
  }

  tell(owner: string): void {
    this.channel.postMessage(owner);
  }
}

/** Pages answer at once, but for those that the browser has put to sleep. */
const ANSWER_MS = 100;

/** What the pages of one browser must know of each other's user. */
@Injectable({ providedIn: 'root' })
export class UserPeers {
  readonly signOut = new PeerSignal('sign-out');
  /** He touches the page. */
  readonly input = new PeerSignal('input');
  /** One page looks for others of its user, which answer. */
  readonly search = new PeerSignal('search');
  readonly presence = new PeerSignal('presence');

  /** Whether he is logged in on another page too. */
  hasOthers(owner: string): Promise<boolean> {
    const found = this.presence.heard.pipe(
      filter(other => other === owner),
      map(() => true),
    );
    const answer = firstValueFrom(merge(found, timer(ANSWER_MS).pipe(map(() => false))));
    this.search.tell(owner);
    return answer;
  }
}
