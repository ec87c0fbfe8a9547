import { TestBed } from '@angular/core/testing';
import { WidgetTypes } from '@app/config/views/widget-types';
import { FakeWindows } from '@app/core/dialogs/testing';
import { watchedLoaders } from '@app/core/navigation/missing-files';
import { FETCH, LOCATION } from '@app/core/platform/browser';
import { UpdateOffer } from './update-offer.service';

describe('After an update', () => {
  const reload = vi.fn();
  const script = Object.assign(document.createElement('script'), { type: 'module' });
  script.setAttribute('src', 'main-OLD.js');

  afterEach(() => {
    script.remove();
  });

  /** Opens a screen whose file is gone, while the server has that start page. */
  async function openScreen(startPage: string) {
    document.head.append(script);
    const windows = new FakeWindows();
    const fetch = () => Promise.resolve(new Response(startPage));
    TestBed.configureTestingModule({
      providers: [windows.provider, { provide: FETCH, useValue: fetch }, { provide: LOCATION, useValue: { reload } }],
    });
    TestBed.inject(UpdateOffer);
    const loaders = watchedLoaders({ [WidgetTypes.Chart]: () => Promise.reject(new Error('gone')) });
    await expect(loaders[WidgetTypes.Chart]?.()).rejects.toThrow('gone');
    await new Promise(resolve => setTimeout(resolve, 20));
    return windows.opened.length;
  }

  it('a page that misses a file offers to load the new version', async () => {
    expect(await openScreen('<script src="main-NEW.js"></script>')).toBe(1);
  });

  it('a page whose line was cut says nothing of a new version', async () => {
    expect(await openScreen('<script src="main-OLD.js"></script>')).toBe(0);
  });
});
