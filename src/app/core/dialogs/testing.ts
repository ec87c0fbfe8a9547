import { Subject, firstValueFrom } from 'rxjs';
import { DialogBoxResult, DialogMessage } from './dialog-message';
import { DialogRenderService, WindowOptions } from './dialog-render.service';
import { WindowSize } from './window-sizes';

export interface OpenedWindow<Data = Readonly<Record<string, unknown>>> {
  readonly view: unknown;
  readonly data: Data;
  readonly size?: WindowSize;
  readonly options?: WindowOptions;
  /** The user leaves it, with a result or without. */
  readonly close: (result?: unknown) => void;
}

/** Stands in for the windows of a page: it notes what is opened, and the test answers. */
export class FakeWindows {
  readonly opened: OpenedWindow[] = [];
  readonly provider = { provide: DialogRenderService, useValue: this };

  /** `answer` says which button of a message is pressed, as soon as it is open. */
  constructor(private readonly answer?: () => unknown) {}

  isPageCovered = () => false;
  noticesInTurn = () => Promise.resolve();
  uncoverPage = () => undefined;

  async ask(message: DialogMessage, size?: WindowSize, options?: WindowOptions): Promise<boolean> {
    return (await this.open('dialogBox', { ...message }, size, options).result) === DialogBoxResult.First;
  }

  open(view: unknown, data: OpenedWindow['data'] = {}, size?: WindowSize, options?: WindowOptions) {
    const closed = new Subject<unknown>();
    const result = firstValueFrom(closed);
    const close = (value?: unknown) => {
      closed.next(value);
    };
    this.opened.push({ view, data, size, options, close });
    if (this.answer && view === 'dialogBox') close(this.answer());
    return {
      result,
      close: () => {
        close();
      },
    };
  }
}
