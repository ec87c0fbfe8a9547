/*
 * Checks how `SavedCharts` changes the stored record when the charts are kept on the device. A
 * fake cache reads and writes `device.record`, and its two flags make reading fail or writing be
 * refused. The dialog is faked as well and collects its texts in `messages`, so a test can compare
 * the stored record, the list of names and what the customer was told.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { CacheService } from '@app/core/cache/cache.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { ProfileService } from '@app/core/price/profile.service';
import { UserState } from '@auth/user-state';
import { usualArrangement } from '../frame/arrangement-data';
import { SavedCharts } from './saved-charts.service';
import { SavedChart, VERSION } from './saved-entries';

const chart = (name: string): SavedChart => ({ ...usualArrangement, version: VERSION, name, symbol: 'GLF~1010' });
/**
 * It has neither a version nor a name, so `isOwn` refuses it and a change has to leave it in
 * place.
 */
const FOREIGN = { id: 7, content: 'of another chart' };

describe('SavedCharts', () => {
  const messages: unknown[] = [];
  const device = { record: null as unknown, isBroken: false, isFull: false };
  let saved: SavedCharts;

  beforeEach(() => {
    // Emptied in place, because the fake dialog pushes into this same array.
    messages.length = 0;
    Object.assign(device, { record: null, isBroken: false, isFull: false });
    const cacheService = {
      get: () => (device.isBroken ? throwError(() => new Error('broken')) : of(device.record)),
      put: ({ data }: { readonly data: unknown }) => {
        if (!device.isFull) device.record = data;
        // A full device answers false and doesn't reject, so this path differs from the failing
        // read above.
        return Promise.resolve(!device.isFull);
      },
    };
    const dialog = { open: (_view: string, { content }: { readonly content: string }) => messages.push(content) };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: CacheService, useValue: cacheService },
        { provide: DialogRenderService, useValue: dialog },
        { provide: ProfileService, useValue: {} },
        { provide: LocalizationService, useValue: { language: { ERROR_SAVING_DATA: 'Not saved' } } },
      ],
    });
    // The user state is a single instance, so the flag is set before each test; false leads the
    // service to the cache, as the fake profile service has no methods.
    UserState.getInstance().tradeRestApiEnabled = false;
    saved = TestBed.inject(SavedCharts);
  });

  const names = () => saved.charts().map(({ name }) => name);

  it('keeps what several charts save at once, and the entries of others', async () => {
    device.record = { normalLayouts: [FOREIGN], studyTemplates: [FOREIGN] };
    // None waits for the one before. The second A removes the first and goes to the end, hence B
    // before A.
    await Promise.all([saved.saveChart(chart('A')), saved.saveChart(chart('B')), saved.saveChart(chart('A'))]);
    expect(names()).toEqual(['B', 'A']);
    // An empty object matches whatever entry stands there, so this checks the count and that the
    // foreign entry stays first.
    expect(device.record).toMatchObject({ normalLayouts: [FOREIGN, {}, {}], studyTemplates: [FOREIGN] });
    await saved.deleteChart('B');
    // No message is expected on success either, since the service confirms a save only on the
    // server.
    expect([names(), messages]).toEqual([['A'], []]);
  });

  it('writes nothing while it can not read, and says so', async () => {
    await saved.saveChart(chart('A'));
    const before = device.record;
    device.isBroken = true;
    await saved.load();
    expect(saved.state()).toBe('failed');
    expect(await saved.saveChart(chart('B'))).toBe(false);
    // The record is still the same object as before, so `put` was not reached.
    expect([device.record, messages]).toEqual([before, ['Not saved']]);
  });

  it('tells when the device refuses a chart', async () => {
    device.isFull = true;
    expect(await saved.saveChart(chart('A'))).toBe(false);
    // The list stays empty because the service takes over a record only after it has been stored.
    expect([names(), messages]).toEqual([[], ['Not saved']]);
  });
});
