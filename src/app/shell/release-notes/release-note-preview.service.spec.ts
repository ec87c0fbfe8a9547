import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { environment } from '@env/environment';
import { FakeWindows } from '@app/core/dialogs/testing';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE, FETCH } from '@app/core/platform/browser';
import { FakeFiles, fakeConsole } from '@app/core/platform/testing';
import { ReleaseNotePreviewService } from './release-note-preview.service';

const FILE = 'shared-remote-resources/release-notes-ar.json';

describe('ReleaseNotePreviewService', () => {
  function create(notes: unknown) {
    const windows = new FakeWindows(() => undefined);
    const language = { RELEASE_NOTES: 'What is new', BTN_OK: 'OK' };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: FETCH, useValue: new FakeFiles(notes === undefined ? {} : { [FILE]: notes }).fetch },
        windows.provider,
        { provide: LocalizationService, useValue: { activeLanguageCode: 'AR', language } },
      ],
    });
    return { service: TestBed.inject(ReleaseNotePreviewService), messages: windows.opened };
  }

  it.each([undefined, null, { version: '0.9.0', notes: ['old'] }, { version: environment.appVersion, notes: [] }])(
    'has nothing to show for the file %j',
    async notes => {
      const { service, messages } = create(notes);
      expect(await service.checkReleaseNoteAvailable()).toBe(false);
      await service.validateAndShowRNSummary();
      expect(messages).toEqual([]);
    },
  );

  it('offers the notes on this version once, and shows them again to whoever asks', async () => {
    const { service, messages } = create({ version: environment.appVersion, notes: ['Profit & <loss>', 'Bonds'] });
    expect(await service.checkReleaseNoteAvailable()).toBe(true);
    await service.validateAndShowRNSummary();
    expect(messages[0]?.data).toMatchObject({
      title: 'What is new',
      content: '<ul><li>Profit &amp; &lt;loss&gt;</li><li>Bonds</li></ul>',
      btnLabel1: 'OK',
    });
    expect(await service.checkReleaseNoteAvailable()).toBe(false);
    await service.validateAndShowRNSummary();
    expect(messages).toHaveLength(2);
  });
});
