import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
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

  const loadComponent = () => Promise.reject(new Error('gone'));
  const openView = async () => watchedLoaders({ [WidgetTypes.Chart]: loadComponent })[WidgetTypes.Chart]?.();
  const openTab = () => {
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: 'withdraw', loadComponent }]);
    return router.navigateByUrl('/withdraw');
  };

  /** Opens a screen whose file is gone, while the server has that start page. */
  async function openScreen(startPage: string, open: () => Promise<unknown> = openView) {
    document.head.append(script);
    const windows = new FakeWindows();
    const fetch = () => Promise.resolve(new Response(startPage));
    TestBed.configureTestingModule({
      providers: [windows.provider, { provide: FETCH, useValue: fetch }, { provide: LOCATION, useValue: { reload } }],
    });
    TestBed.inject(UpdateOffer);
    await expect(open()).rejects.toThrow('gone');
    await new Promise(resolve => setTimeout(resolve, 20));
    return windows.opened.length;
  }

  it.each([
    ['view', openView],
    ['tab within a page', openTab],
  ])('a page that misses the file of a %s offers to load the new version', async (_, open) => {
    expect(await openScreen('<script src="main-NEW.js"></script>', open)).toBe(1);
  });

  it('a page whose line was cut says nothing of a new version', async () => {
    expect(await openScreen('<script src="main-OLD.js"></script>')).toBe(0);
  });
});
