/*
 * Keeps the customer's saved charts, sets of studies and looks of drawings, on the server or on
 * the device. `load` fills the `record` signal, from which the public lists are computed. Saving
 * and deleting go through `change`, which queues them; each then reads the stored record, replaces
 * or removes one entry and writes the whole record back. The signal follows only when the write
 * has succeeded, so the lists show what is stored.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isObject, listOf } from '@protocol/json';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { ChartLayouts, ProfileService } from '@app/core/price/profile.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { UserState } from '@auth/user-state';
import {
  SavedChart,
  SavedLook,
  SavedStudies,
  isOwn,
  readSavedCharts,
  readSavedLooks,
  readSavedStudies,
} from './saved-entries';

const ON_DEVICE = { token: 'advanceChartLayouts', category: CacheCategory.ChartLayouts, restrictedCacheMode: true };
/**
 * Shared by every empty answer, so it must not be changed in place; changes build new lists.
 */
const nothingSaved: ChartLayouts = { normalLayouts: [], studyTemplates: [], drawingTemplates: [] };

/**
 * The charts that the customer has saved, for every chart of the page. A change begins with what is stored by then, also
 * from another page, and touches its own entry alone. While that can't be read, nothing is written.
 */
@Injectable({ providedIn: 'root' })
export class SavedCharts {
  private readonly cacheService = inject(CacheService);
  private readonly dialog = inject(DialogRenderService);
  private readonly loggerService = inject(LoggerService);
  private readonly profileService = inject(ProfileService);
  private readonly texts = injectTexts();
  private readonly userState = UserState.getInstance();
  private readonly record = signal(nothingSaved);
  /**
   * The tail of the queue. It starts out resolved, so that the first change runs at once.
   */
  private changes = Promise.resolve(true);

  readonly state = signal<AnswerState>('awaited');
  readonly charts = computed(() => readSavedCharts(this.record().normalLayouts));
  readonly studySets = computed(() => readSavedStudies(this.record().studyTemplates));

  /** By the names of the tools. */
  readonly looks = computed(() => readSavedLooks(this.record().drawingTemplates));

  constructor() {
    // The next customer must not see the lists of the one before, and has to load anew.
    inject(SessionEndService).onEnd(() => {
      this.record.set(nothingSaved);
      this.state.set('awaited');
    });
  }

  async load(): Promise<void> {
    this.state.set('awaited');
    try {
      this.record.set(await this.read());
      this.state.set('there');
    } catch (error) {
      this.loggerService.logWarning('The saved charts can’t be read', 'SavedCharts', error);
      // The record is left alone here, so lists that were read earlier stay visible beside the
      // failed state.
      this.state.set('failed');
    }
  }

  /** Another page may have saved one since the list was shown: what is stored by now counts, where it can be read. */
  async isTaken(list: keyof ChartLayouts, name: string): Promise<boolean> {
    // A failed read is no reason to refuse an answer, so the list last known decides.
    const stored = await this.read().catch(() => this.record());
    return stored[list].some(each => isOwn(each) && each.name === name);
  }

  /** One of the same name is replaced. */
  saveChart(chart: SavedChart): Promise<boolean> {
    return this.change('normalLayouts', chart.name, chart);
  }

  saveStudies(studies: SavedStudies): Promise<boolean> {
    return this.change('studyTemplates', studies.name, studies);
  }

  saveLook(look: SavedLook): Promise<boolean> {
    return this.change('drawingTemplates', look.name, look);
  }

  deleteChart(name: string): Promise<boolean> {
    return this.change('normalLayouts', name);
  }

  deleteStudies(name: string): Promise<boolean> {
    return this.change('studyTemplates', name);
  }

  /** One after the other: each begins with what the one before has written. */
  private change(
    list: keyof ChartLayouts,
    name: string,
    entry?: SavedChart | SavedStudies | SavedLook,
  ): Promise<boolean> {
    // The new promise becomes the tail before anything runs, so calls made at the same moment line
    // up as well. Without the queue, two changes could read the same record and the later write
    // would drop the entry of the earlier one. The caller gets the result of its own change.
    this.changes = this.changes.then(() => this.saveChartLayouts(list, name, entry));
    return this.changes;
  }

  private async saveChartLayouts(list: keyof ChartLayouts, name: string, entry?: object): Promise<boolean> {
    // A failure becomes false here, as a rejected promise would stay in the queue and keep later
    // changes from running.
    const isSaved = await this.write(list, name, entry).catch((error: unknown) => {
      this.loggerService.logWarning('The saved charts can’t be changed', 'SavedCharts', error);
      return false;
    });
    const { BTN_OK, ERROR, ERROR_SAVING_DATA, MESSAGE, SAVED_SUCCESSFULLY } = this.texts;
    // A refused write and a thrown error end in the same message. Success is confirmed only for a
    // saved entry on the server; deleting, and saving on the device, stay silent.
    if (!isSaved) this.dialog.open('dialogBox', { title: ERROR, content: ERROR_SAVING_DATA, btnLabel1: BTN_OK });
    else if (entry && this.isOnServer) {
      this.dialog.open('dialogBox', { title: MESSAGE, content: SAVED_SUCCESSFULLY, btnLabel1: BTN_OK });
    }
    return isSaved;
  }

  /**
   * Without an entry this is a deletion: the old one is filtered out and nothing is added.
   */
  private async write(list: keyof ChartLayouts, name: string, entry?: object): Promise<boolean> {
    const stored = await this.read();
    // Entries that aren't own pass whatever they hold, even with the same name. For A, B and a new
    // A the result is B, A: the replaced entry moves to the end.
    const others = stored[list].filter(each => !isOwn(each) || each.name !== name);
    const record = { ...stored, [list]: [...others, ...(entry ? [entry] : [])] };
    const isSaved = this.isOnServer
      ? await this.profileService.saveChartLayoutToProfileService(record)
      : await this.cacheService.put({ ...ON_DEVICE, data: record });
    // Set only after the write, so a refused change leaves the lists as they were.
    if (isSaved) this.record.set(record);
    return isSaved;
  }

  /**
   * Looked up at each use, because the service outlives a session and the flag can differ in the
   * next one.
   */
  private get isOnServer(): boolean {
    return this.userState.tradeRestApiEnabled;
  }

  private async read(): Promise<ChartLayouts> {
    const stored: unknown = this.isOnServer
      ? await this.profileService.getChartLayoutFromProfileService()
      : await firstValueFrom(this.cacheService.get(ON_DEVICE));
    // An answer that is no object counts as an empty record, so a first save can go ahead. A
    // failed read rejects instead, and so stops `write` before it stores anything.
    if (!isObject(stored)) return nothingSaved;
    // The record is rebuilt from these keys, and `write` stores the result, so a further list has
    // to be named here to survive a change.
    return {
      normalLayouts: listOf(stored['normalLayouts']),
      studyTemplates: listOf(stored['studyTemplates']),
      drawingTemplates: listOf(stored['drawingTemplates']),
    };
  }
}
