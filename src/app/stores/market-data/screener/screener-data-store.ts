import { Injectable, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { ScreenerResultField } from '@protocol/codes/research';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { UserState } from '@auth/user-state';
import { ScreenerColumn, screenerColumns } from '@app/config/screener-columns';
import { UserSettings } from '@app/config/user-settings';
import { ListFilterConstant } from '@app/constants/filters';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { generateKey } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { JsonFiles } from '@app/core/platform/json-files';
import { signalFields } from '@app/core/platform/signal-fields';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { LatestQuestion } from '../latest-question';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { ScreenerRegion, regionCountries } from './region-countries';
import { chooseColumns } from './result-columns';
import { rulesText } from './rules-text';
import { ScreenerRow, readScreenerRow } from './screener-row';
import { PublishedCriterion, ScreenerChoice, ScreenerGroup, readPublishedGroups } from './screener-criteria';

/** Id of the chosen condition by the id of its criterion. */
export type ScreenerRuleMap = ReadonlyMap<string, string>;

export interface ScreenerRequest {
  readonly RULES: ScreenerRuleMap;
  readonly COUNTRIES: readonly string[];
  readonly SECTOR_GICS_SELECTOR: string;
  /** Counts from 0. */
  readonly PAGE_INDEX: number;
}

export interface ScreenerResults {
  readonly SCREENER: readonly ScreenerRow[];
  readonly PGI?: number;
  readonly NOR?: number;
  readonly STC?: number;
  readonly DSC?: string;
}

/** How a chosen condition sorts the results. */
export interface ScreenerSort {
  readonly field: string;
  readonly priority: number;
  readonly order: string;
}

const CATEGORY = 'ScreenerDataStore';
const FILES = 'shared-remote-resources/screener_conf_velta_';
const { exchange, decimals } = ScreenerResultField;
const DESCRIPTION: string = ScreenerResultField.symbolDes;
const settings = UserSettings.WEB.screener;
const columnsByField = new Map<string, ScreenerColumn>(screenerColumns.map(column => [column.field, column]));

/** What the pages keep here, so that a return to the screener shows the same screen. */
const screenFields = () => ({
  screenerRuleMap: new Map<string, string>(),
  selectedRegion: String(ListFilterConstant.All),
  /** Ids of the countries that are not searched. */
  excludedCountries: [] as readonly string[],
  selectedIndustry: String(ListFilterConstant.All),
  sortColumn: '',
  sortOrder: '',
  resultColumns: [] as readonly string[],
  mobileSortOptions: [] as readonly { readonly id: string; readonly name: string }[],
});

/** The criteria of the stock screener, the user's choice among them, and its results. */
@Injectable({ providedIn: 'root' })
export class ScreenerDataStore extends signalFields(screenFields) {
  screenerCriteriaArray: readonly ScreenerGroup[] = [];
  /** By criterion and condition, joined by "~". */
  readonly rulesMapping = new Map<string, string>();
  readonly sortFieldMapping = new Map<string, ScreenerSort>();
  /** Column titles by field. */
  readonly sortNameMapping = new Map<string, string>();
  readonly colrFormatColumnSet = new Set<string>();
  /** Titles of the columns that the chosen rules bring along. */
  readonly dynamicColumns = new Map<string, string>();
  rulesSorted: readonly ScreenerSort[] = [];
  currentScreenerSelection: Readonly<Record<string, unknown>> | undefined;

  private readonly device = inject(DeviceInformationService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly priceService = inject(PriceService);
  private readonly userState = UserState.getInstance();
  private readonly results = new Subject<ScreenerResults>();
  private loadedLanguage = '';
  /** The rules for which the sort column was chosen. */
  private sortedRules = '';
  private readonly searches = new LatestQuestion((parameters: PriceParameters, token) => {
    this.priceService.sendToPrice(true, Channels.PriceMeta, { ...parameters, token }, PriceMessageTypes.Screener);
  });

  constructor() {
    super();
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.Screener, answer => {
      const [token] = answer.TKN ?? [];
      // An answer to an earlier request would show what other rules have found.
      if (!this.searches.isLatest(token)) return;
      this.searches.take(token, answer.STC, () => undefined);
      const description = this.sentField(DESCRIPTION);
      const rows = recordsIn(answer['SCREENER']).map(record => readScreenerRow(record, description));
      this.results.next({ ...answer, SCREENER: rows });
    });
    inject(SessionEndService).onEnd(() => {
      this.currentScreenerSelection = undefined;
      this.resetScreenerConfigData();
    });
  }

  /** True once the criteria are there, also when they can't be had: then there are none. */
  async loadScreenerConfigData(): Promise<true> {
    const language = this.localizationService.getShortCode().toLowerCase();
    if (this.screenerCriteriaArray.length && language === this.loadedLanguage) return true;
    try {
      this.processScreenerConfigData(await this.jsonFiles.read(`${FILES}${language}.json`));
      this.loadedLanguage = language;
    } catch (error) {
      this.loggerService.logError('Failed to load screener master data', CATEGORY, error);
    }
    return true;
  }

  processScreenerConfigData(content: unknown): void {
    const groups = readPublishedGroups(content);
    this.colrFormatColumnSet.clear();
    for (const map of [this.rulesMapping, this.sortFieldMapping, this.sortNameMapping]) map.clear();
    this.screenerCriteriaArray = groups.map(group => ({
      ...group,
      CAT: group.CAT.map(criterion => ({
        ...criterion,
        SUBCAT: this.createScreenerSubCategory(criterion),
        SELECTED: this.screenerRuleMap.get(criterion.ID) ?? '',
      })),
    }));
  }

  /** Registers the conditions of a criterion and gives them in the form of the page. */
  createScreenerSubCategory(criterion: PublishedCriterion): ScreenerChoice[] {
    const { ID, SUBCAT, SORT_NM, PRIORITY: priority, SORT_ORDER: order, COLOR_CELLS } = criterion;
    return SUBCAT.map(({ ID: choiceId, TAG: LABEL, FORMULA, SORT_OPT = '' }) => {
      const key = generateKey(ID, choiceId);
      this.rulesMapping.set(key, FORMULA);
      if (SORT_OPT) this.sortNameMapping.set(SORT_OPT, SORT_NM);
      this.sortFieldMapping.set(key, { field: SORT_OPT, priority, order });
      if (COLOR_CELLS === 'true' && SORT_OPT) this.colrFormatColumnSet.add(SORT_OPT);
      return { ID: choiceId, LABEL, FORMULA, SORT_OPT };
    });
  }

  /** The criteria with nothing chosen; all markets are searched again, and the rules decide on the sort. */
  resetScreenerConfigData(): readonly ScreenerGroup[] {
    Object.assign(this, screenFields());
    this.sortedRules = '';
    for (const { CAT } of this.screenerCriteriaArray) for (const criterion of CAT) criterion.SELECTED = '';
    return this.screenerCriteriaArray;
  }

  /** The codes of the countries that are searched, in upper case. */
  get selectedCountries(): readonly string[] {
    const region = this.getRegionCountryMap().find(({ id }) => id === this.selectedRegion);
    return (region?.countries ?? [])
      .filter(({ id }) => id !== String(ListFilterConstant.All) && !this.excludedCountries.includes(id))
      .map(({ id }) => id.toUpperCase());
  }

  getRegionCountryMap(): ScreenerRegion[] {
    const { nonVirtualExchangeList } = this.userState;
    return regionCountries({
      countryCodes: nonVirtualExchangeList.map(code => this.exchangeDataStore.getOrAddExchange(code).countryCode),
      regions: this.priceMasterDataStore.getRegionMeta(),
      countryNames: this.priceMasterDataStore.getCountryMeta() ?? {},
      allTitle: this.texts.ALL,
    });
  }

  /** Asks for a page of the symbols that meet the rules. */
  getScreenerResults({ RULES, COUNTRIES, SECTOR_GICS_SELECTOR, PAGE_INDEX }: ScreenerRequest): void {
    const OUT = this.getOutColumns(RULES);
    const apm = {
      FNC: this.getProcessedRulesString(RULES, SECTOR_GICS_SELECTOR),
      EXG: this.userState.nonVirtualExchangeList,
      OUT,
      SCL: this.sentField(this.sortColumn),
      CNT: COUNTRIES,
      ORD: this.sortOrder === ListFilterConstant.Descending ? '0' : '1',
    };
    this.currentScreenerSelection = apm;
    this.searches.ask({ apm, pgi: PAGE_INDEX, pgs: settings.screenerPageSize });
  }

  getProcessedRulesString(rules: ScreenerRuleMap, industry: string): string {
    const formulas = [...rules].map(rule => this.rulesMapping.get(generateKey(rule)) ?? '');
    return rulesText(
      formulas.filter(formula => formula !== ''),
      industry,
    );
  }

  /** Chooses columns and sort for the rules; the result names the fields to ask for. */
  getOutColumns(rules: ScreenerRuleMap): string[] {
    const isPhone = this.device.isMobileDevice;
    const sorts = [...rules].flatMap(rule => this.sortFieldMapping.get(generateKey(rule)) ?? []);
    this.dynamicColumns.clear();
    for (const { field } of sorts) if (field) this.dynamicColumns.set(field, this.getSortColumnName(field));
    this.chooseSort(rules, sorts);
    const columns = chooseColumns({
      fixed: isPhone ? settings.MobileFixedColumns : settings.fixedColumns,
      ruled: this.rulesSorted.map(({ field }) => field),
      selectable: this.selectableColumns,
      maximum: isPhone ? settings.maxMobileColumns : settings.maxWebColumns,
      withSector: this.isSingleExchange(),
    });
    if (isPhone) this.mobileSortOptions = columns.map(id => ({ id, name: this.getSortColumnName(id) }));
    this.resultColumns = columns;
    return [...new Set([...columns.map(field => this.sentField(field)), exchange, decimals])];
  }

  /** Sorts by the most important rule, or else by the first column that can be chosen. */
  processSortingOrder(sorts: readonly ScreenerSort[]): void {
    this.rulesSorted = sorts.filter(({ field }) => field !== '').sort((one, other) => one.priority - other.priority);
    const [first] = this.rulesSorted;
    const [usual] = this.selectableColumns;
    this.sortColumn = first?.field ?? usual;
    this.sortOrder = this.usualOrder(this.sortColumn);
  }

  /** In which order a column is sorted when nobody has chosen one. */
  usualOrder(field: string): string {
    const rule = this.rulesSorted.find(sort => sort.field === field);
    return rule?.order ?? columnsByField.get(field)?.sortOrder ?? ListFilterConstant.Descending;
  }

  isSingleExchange(): boolean {
    return this.userState.nonVirtualExchangeList.length === 1;
  }

  isColouredColumn(field: string): boolean {
    return this.colrFormatColumnSet.has(field);
  }

  getSortColumnName(field: string): string {
    const lanKey = columnsByField.get(field)?.lanKey ?? '';
    return this.sortNameMapping.get(field) ?? this.texts[lanKey] ?? field;
  }

  /** The answers to the latest request. */
  getScreenerResultNotification(): Observable<ScreenerResults> {
    return this.results;
  }

  private get selectableColumns() {
    return this.device.isMobileDevice ? settings.mobileSortColumns : settings.selectableColumns;
  }

  /** A sort that the user has chosen stays for as long as the rules do. */
  private chooseSort(rules: ScreenerRuleMap, sorts: readonly ScreenerSort[]): void {
    const signature = JSON.stringify([...rules]);
    if (signature === this.sortedRules && this.sortColumn) return;
    this.sortedRules = signature;
    this.processSortingOrder(sorts);
  }

  /** Descriptions are asked for in the language of the page. */
  private sentField(field: string): string {
    return field === DESCRIPTION ? field + this.localizationService.getShortCode() : field;
  }
}
