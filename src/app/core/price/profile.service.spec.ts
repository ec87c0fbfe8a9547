import 'fake-indexeddb/auto';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ConfigService } from '../configuration/config.service';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { ProfileService } from './profile.service';

describe('ProfileService', () => {
  const layouts = { normalLayouts: [{ name: 'mine' }], studyTemplates: [], drawingTemplates: [] };
  let profileService: ProfileService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClientTesting(), { provide: CONSOLE, useValue: fakeConsole() }],
    });
    TestBed.inject(ConfigService).profileServiceUrl = 'https://host/profile';
    profileService = TestBed.inject(ProfileService);
  });

  function answer(status: number, body: object = {}) {
    const request = TestBed.inject(HttpTestingController).expectOne('https://host/profile/chart-layouts');
    request.flush(body, { status, statusText: '' });
    return request.request;
  }

  it('tells a user without saved charts from a service that fails', async () => {
    const saved = profileService.getChartLayoutFromProfileService();
    answer(200, layouts);
    await expect(saved).resolves.toEqual(layouts);
    const none = profileService.getChartLayoutFromProfileService();
    answer(404);
    await expect(none).resolves.toBeUndefined();
    const unknown = profileService.getChartLayoutFromProfileService();
    answer(200, { status: 'FAIL' });
    await expect(unknown).rejects.toThrow('unknown form');
    const failed = profileService.getChartLayoutFromProfileService();
    answer(503);
    await expect(failed).rejects.toThrow('503');
  });

  it.each([
    [200, {}, true],
    [200, { status: 'FAIL', reason: 'Too many' }, false],
    [500, {}, false],
  ])('says whether the charts were saved (HTTP %i, %j)', async (status, body, expected) => {
    const isSaved = profileService.saveChartLayoutToProfileService(layouts);
    expect(answer(status, body).body).toBe(JSON.stringify(layouts));
    await expect(isSaved).resolves.toBe(expected);
  });
});
