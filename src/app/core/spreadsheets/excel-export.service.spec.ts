import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { strFromU8, unzipSync } from 'fflate';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { fromBase64 } from '../formatting/byte-text';
import { LocalizationService } from '../localization/localization.service';
import { FileWriteResult } from '../native/phone-files.service';
import { NativeShellService } from '../native/native-shell.service';
import { CONSOLE } from '../platform/browser';
import { NATIVE_BRIDGE } from '../platform/host-bridges';
import { PageActions } from '../platform/page-actions.service';
import { fakeConsole } from '../platform/testing';
import { ExcelExportService } from './excel-export.service';

const rows = [
  { 'Symbol & name': '=1+1', Amount: 12.5 },
  { Amount: -3, Note: 'a<b\u0001 شركة', Open: true },
];

/** The cells of the one sheet, by rows. */
function readCells(file: Uint8Array): string[][] {
  const sheet = strFromU8(unzipSync(file)['xl/worksheets/sheet1.xml'] ?? new Uint8Array());
  const page = new DOMParser().parseFromString(sheet, 'application/xml');
  return Array.from(page.querySelectorAll('row'), row => Array.from(row.children, cell => cell.textContent));
}

describe('ExcelExportService', () => {
  let saved: [string, Blob][];
  let written: [string, string][];
  let result: FileWriteResult;

  function create(bridge?: object): ExcelExportService {
    [saved, written] = [[], []];
    const fileWrite = (path: string, data: string) => {
      written.push([path, data]);
      return Promise.resolve(result);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: LocalizationService, useValue: { language: { FILE_SAVED: 'saved', SAVE_FAILED: 'failed' } } },
        { provide: NATIVE_BRIDGE, useValue: bridge },
        { provide: NativeShellService, useValue: { fileWrite } },
        { provide: PageActions, useValue: { saveFile: (name: string, content: Blob) => saved.push([name, content]) } },
      ],
    });
    return TestBed.inject(ExcelExportService);
  }

  it('hands a browser a table with every column that any row has', async () => {
    await create().exportExcel(rows, 'dividends');
    const [name, content] = saved[0] ?? [];
    expect(name).toBe('dividends.xlsx');
    expect(readCells(new Uint8Array((await content?.arrayBuffer()) ?? []))).toEqual([
      ['Symbol & name', 'Amount', 'Note', 'Open'],
      ['=1+1', '12.5', '', ''],
      ['', '-3', 'a<b شركة', '1'],
    ]);
  });

  it.each([
    [{ uri: 'file:///a' }, { data: 'saved', panelClass: 'snack-success' }],
    [{ message: 'full' }, { data: 'failed', panelClass: 'snack-fail' }],
  ])('writes the file on a phone and tells how it went: %j', async (outcome, message) => {
    result = outcome;
    const service = create({});
    const messages: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, payload => messages.push(payload), true);
    await service.exportExcel(rows, 'closed-positions');
    const [path, data] = written[0] ?? ['', ''];
    expect(path).toBe('closed-positions.xlsx');
    expect(readCells(fromBase64(data.split('base64,')[1] ?? ''))).toHaveLength(3);
    expect(messages).toEqual([message]);
  });
});
