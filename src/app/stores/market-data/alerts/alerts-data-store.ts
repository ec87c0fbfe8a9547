/*
 * Keeps the user's alerts and notifications and turns the answers about them into lists, states
 * and messages. A request for a list gets a number on its way out; processAnswer drops the answer
 * if a newer request has replaced it, and otherwise fills the arrays before it emits a state, so
 * whoever hears of the state can read the arrays at once. Changes go through AlertChanges or
 * NewAlerts and end in a promise, while their answers also pass through processAnswer for the
 * snack bar and a new list. The end of the session empties everything that belongs to the user.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { AlertOperation, AlertTypeCode } from '@protocol/codes/alerts';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { NotificationKind } from '@protocol/codes/notifications';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { AlertNotificationRecord, AlertPage, AlertPushRecord } from '@protocol/price/alert-records';
import { isFailedStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { recordsIn } from '@protocol/price/answer-sections';
import { isObject, parseRecord } from '@protocol/json';
import { TimeIntervals } from '@app/config/time-intervals';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK } from '@app/core/platform/browser';
import { signalFields } from '@app/core/platform/signal-fields';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { isKnownText } from '../quotes/unset-values';
import { AlertChanges, AlertOutcome, isAccepted, operationOf } from './alert-changes.service';
import { AlertEntity, AlertNotificationEntity } from './alert-entity';
import { alertLines, listName } from './alert-lines';
import { DescribeSymbol, alertsIn, readAlert, readNotification, readPush } from './alert-readers';
import { AlertsListRequest, alertsListParameters } from './alerts-list-request';
import { settingsOf } from './alert-settings';
import { isPriceAlert } from './alert-type';
import { LatestRequests } from './latest-requests';
import { AlertDraft, NewAlerts } from './new-alerts.service';

/**
 * Says that a list has been answered, but doesn't carry it: the entries are read from the store's
 * arrays.
 */
export interface AlertsListState {
  readonly isDataLoaded: boolean;
  /** Operation and seen flag, joined by "~". */
  readonly token?: string;
  /** Missing when the back end doesn't count. */
  readonly paginationData?: Partial<AlertPage> | undefined;
  /** The back end has no list to give, and why. */
  readonly failure?: { readonly kind: 'refused'; readonly reason: string };
}

/**
 * One stream for several events, told apart by which field of responseData is set. The state
 * before any answer, and after the session has ended, has none.
 */
export interface NotificationsState extends AlertsListState {
  readonly responseData?: {
    /** The user's opening of a notification has been noted. */
    readonly isAcknowledgementSuccess?: boolean;
    /**
     * Comes together with isAcknowledgementSuccess and holds the id that acknowledge was called
     * with.
     */
    readonly notoficationId?: string;
    /** An alert has just gone off. */
    readonly isNewNotification?: boolean;
    /** The answer to a request for a list, of whichever notifications. */
    readonly isSeenTriggeredData?: boolean;
  };
}

const CATEGORY = 'AlertsDataStore';

/**
 * An operation without an entry gets no snack bar, which is how displaySnackBar decides whether to
 * speak at all.
 */
const outcomeTexts: Readonly<
  Partial<Record<AlertOperation, readonly [success: TranslationKey, failure: TranslationKey]>>
> = {
  [AlertOperation.Save]: ['ALERT_CREATION_SUCCESS', 'ALERT_CREATION_FAILED'],
  [AlertOperation.Update]: ['ALERT_UPDATION_SUCCESS', 'ALERT_UPDATION_FAILED'],
  [AlertOperation.Delete]: ['ALERT_DELETION_SUCCESS', 'ALERT_DELETION_FAILED'],
};

/** What the alert screens hand to each other. */
const screenFields = () => ({
  isEmailVerified: false,
  isEditPerformed: false,
  editAlert: undefined as AlertEntity | undefined,
  dropDownOption: AlertTypeCode.All,
});

/** The user's alerts and what they have told him. */
@Injectable({ providedIn: 'root' })
export class AlertsDataStore extends signalFields(screenFields) {
  /**
   * For code that can't inject. Each new store takes the place of the one before it, as happens
   * between tests.
   */
  private static instance: AlertsDataStore | undefined;

  /**
   * The store replaces these arrays as a whole and doesn't change them in place, so whoever holds
   * an earlier one keeps it as it was.
   */
  activeAlertArray: readonly AlertEntity[] = [];
  seenNotificationArray: readonly AlertNotificationEntity[] = [];
  newNotificationArray: readonly AlertNotificationEntity[] = [];

  private readonly alertChanges = inject(AlertChanges);
  private readonly analystNames = inject(PriceMasterDataStore);
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly newAlerts = inject(NewAlerts);
  private readonly notificationService = inject(NotificationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);

  /**
   * Bound, because the readers and alertLines get it as a bare function and would otherwise call
   * it without its store.
   */
  private readonly describeSymbol = this.getShortDescription.bind(this);
  private readonly currencyOf: DescribeSymbol = (exchangeCode, symbolCode) =>
    this.priceHelperService.getPriceCurrency(this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live());
  private readonly _$dataLoaded = new BehaviorSubject<NotificationsState>({ isDataLoaded: false });
  private readonly _$activeData = new Subject<AlertsListState>();
  /**
   * Numbers the tokens of list requests and recognises them on their way back: "NOTIFLIST~" goes
   * out as "NOTIFLIST~~1", and the state shows it without the number again.
   */
  private readonly latestLists = new LatestRequests();
  private hasAskedForNames = false;
  /**
   * The request that refreshActiveAlerts repeats. Requests for notifications leave it alone.
   */
  private lastActiveRequest: AlertsListRequest | undefined;

  constructor() {
    super();
    AlertsDataStore.instance = this;
    // Answers about alerts are heard from here on, so the store has to be created before the first
    // of them is expected.
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Alerts, answer => {
      this.processAnswer(answer);
    });
    // What went off while the line was lost has been told to nobody.
    inject(AcceptedLogins)
      .on(Channels.PriceMeta)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.refreshLists();
      });
    // Lets the next request for notifications ask for the analyst names again. The lists
    // themselves stay as they are.
    resetWithUserOrLanguage(() => {
      this.hasAskedForNames = false;
    });
    inject(SessionEndService).onEnd(() => {
      this.reset();
    });
  }

  /**
   * Throws instead of creating a store, since the constructor needs Angular's injection context.
   */
  static getInstance(): AlertsDataStore {
    if (!AlertsDataStore.instance) throw new Error('The alerts store has not been created yet');
    return AlertsDataStore.instance;
  }

  /** The lists of notifications; replays its last value. */
  get $dataLoaded(): Observable<NotificationsState> {
    return this._$dataLoaded;
  }

  /**
   * Doesn't replay: a screen subscribes before it asks, or reads the list that is there. Whether
   * anybody subscribes also decides if the list is refreshed.
   */
  get $activeData(): Observable<AlertsListState> {
    return this._$activeData;
  }

  /**
   * Empties what the answer is going to fill before it asks. For notifications that is both lists,
   * whichever of them was requested.
   */
  requestAlertsList(request: AlertsListRequest): void {
    if (request.isNotificationList) {
      this.askForAnalystNames();
      this.clearTriggeredData();
    } else {
      this.clearActiveAlertsData();
      this.lastActiveRequest = request;
    }
    const parameters = alertsListParameters(request, this.clock.now(), this.dateTexts);
    // Makes any earlier request of this sort out of date: once "LIST~~2" has gone out, an answer
    // to "LIST~~1" is dropped.
    const token = this.latestLists.number(parameters.token ?? '');
    // The numbered token has to come after the spread, or the plain one would take its place.
    this.priceService.ask(CommonDataRequestKind.Alerts, { ...parameters, token });
  }

  getActiveAlertsList(): readonly AlertEntity[] {
    return this.activeAlertArray;
  }

  /**
   * Gives the new ones when isSeen is left out.
   */
  getNotificationList(isSeen?: boolean): readonly AlertNotificationEntity[] {
    return isSeen ? this.seenNotificationArray : this.newNotificationArray;
  }

  /**
   * Emits nothing, so a screen that is already showing the lists isn't told that they are empty.
   */
  clearTriggeredData(): void {
    this.seenNotificationArray = [];
    this.newNotificationArray = [];
  }

  clearActiveAlertsData(): void {
    this.activeAlertArray = [];
  }

  /** The symbol's code while its name isn't known. */
  getShortDescription(exchangeCode: string, symbolCode: string): string {
    const { shortDesc } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live();
    return isKnownText(shortDesc) ? shortDesc : symbolCode;
  }

  getIsEditPerformed(): boolean {
    return this.isEditPerformed;
  }

  setIsEditPerformed(isEditPerformed: boolean): void {
    this.isEditPerformed = isEditPerformed;
  }

  getEditAlert(): AlertEntity | undefined {
    return this.editAlert;
  }

  setEditAlert(alert: AlertEntity | undefined): void {
    this.editAlert = alert;
  }

  setDropDownOption(type: AlertTypeCode): void {
    this.dropDownOption = type;
  }

  /** The lines in which the user reads an alert or a notification. */
  describe(alert?: AlertEntity | null, notification?: AlertNotificationEntity | null): string[] | undefined {
    const { describeSymbol, currencyOf, analystNames } = this;
    return alertLines({ language: this.texts, describeSymbol, currencyOf, analystNames }, alert, notification);
  }

  /** What an alert watches: a symbol by its name, or a list. */
  describeUniverse(alert: AlertEntity): string {
    const { exchange, symbolCode, alertUniverse } = alert;
    // A list goes before a symbol. A symbol's name takes both exchange and code; with no exchange,
    // "ACME" is shown as the code it is, and without a code the universe is left.
    const list = listName(this.texts, alert);
    return (
      list ?? (exchange && symbolCode ? this.getShortDescription(exchange, symbolCode) : symbolCode || alertUniverse)
    );
  }

  /**
   * Goes through NewAlerts and not straight to AlertChanges: when a save got no answer and is
   * tried again, the active alerts are looked through first, so that the alert isn't made twice.
   */
  save(alert: AlertDraft): Promise<AlertOutcome | undefined> {
    return this.settle(this.newAlerts.create(alert));
  }

  /**
   * The id is spread first, so a field of the same name in the draft would win over it.
   */
  update(alertId: string, alert: AlertDraft): Promise<AlertOutcome | undefined> {
    return this.settle(this.alertChanges.send(AlertOperation.Update, { ...idOf(alertId), ...alert }));
  }

  delete({ alertId }: AlertEntity): Promise<AlertOutcome | undefined> {
    return this.settle(this.alertChanges.send(AlertOperation.Delete, idOf(alertId)));
  }

  /** The user has opened a notification. */
  async acknowledge(notificationId: string): Promise<AlertOutcome | undefined> {
    const outcome = await this.alertChanges.send(AlertOperation.Acknowledge, { notificationId });
    // Only a success is announced. A refusal reaches nobody but the caller, through the returned
    // outcome.
    const note = (answer: AlertOutcome | undefined) => {
      if (answer?.kind !== 'done') return;
      const responseData = { isAcknowledgementSuccess: true, notoficationId: notificationId };
      this._$dataLoaded.next({ isDataLoaded: true, responseData });
    };
    // The caller gets "unknown" without waiting any longer; if the answer still comes, the state
    // is emitted at that point.
    if (outcome?.kind === 'unknown') void outcome.late.then(note);
    else note(outcome);
    return outcome;
  }

  /** Alerts know a watchlist by its name. False when one of them may still have the former name. */
  async followRenamedList(formerName: string, name: string): Promise<boolean> {
    // Undefined when the list couldn't be had, which ends in false below: without the list nobody
    // knows which alerts have the former name.
    const alerts = await this.alertChanges.activeAlerts();
    const outcomes = await Promise.all(
      (alerts ?? []).flatMap(({ alertID, ...alert }) => {
        const { watchLists = [] } = settingsOf(alert);
        // An empty array adds nothing to flatMap, so alerts that don't watch the list aren't sent
        // at all.
        if (!watchLists.includes(formerName)) return [];
        const names = watchLists.map(each => (each === formerName ? name : each));
        // Starts from the settings as they were sent, so that keys unknown here survive. With
        // "2026" renamed to "Ours", ["2026","7"] becomes ["Ours","7"] and the rest stays.
        const values = JSON.stringify({ ...parseRecord(alert.values ?? ''), watchLists: names });
        return [this.update(alertID, { ...alert, values })];
      }),
    );
    // With no alert on the list there are no outcomes, and every() is true for none: nothing to
    // rename counts as success.
    return !!alerts && outcomes.every(outcome => outcome?.kind === 'done');
  }

  /** Tells the user whether his change of an alert has been taken. */
  displaySnackBar(answer: ParsedPriceAnswer): void {
    const texts = outcomeTexts[operationOf(answer)];
    if (!texts) return;
    const isDone = isAccepted(answer);
    const [success, failure] = texts;
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: this.texts[isDone ? success : failure],
      panelClass: isDone ? 'snack-success' : 'snack-fail',
      interval: TimeIntervals.FiveSeconds,
    });
  }

  /** Each request empties both lists. Of two answers in a row, to whichever request, neither takes the other's away. */
  processTriggeredAlerts({ CONTENT }: ParsedPriceAnswer): void {
    const records = recordsIn<AlertNotificationRecord>(CONTENT);
    // Leaves both arrays alone when there is nothing to read; the request has emptied them
    // already.
    if (records.length === 0) return;
    const notifications = this.readAll(records, record => readNotification(record, this.describeSymbol));
    const seen = notifications.filter(({ acknowledged }) => acknowledged);
    const fresh = notifications.filter(({ acknowledged }) => !acknowledged);
    // Each list is replaced only if the answer has entries for it, so seen entries alone don't
    // empty the new ones.
    if (seen.length > 0) this.seenNotificationArray = seen;
    if (fresh.length > 0) this.newNotificationArray = fresh;
  }

  /** Shows what an alert tells while the application runs, until the user closes it. Prices he can do without. */
  processNotificationAlert({ CONTENT }: ParsedPriceAnswer): void {
    const choice = `${Preferences.NotificationSettings}.${NotificationKind.PriceAlerts}.app`;
    // Only the text "false" switches prices off; a preference that was never set leaves them on.
    const hasNoPrices = this.preferenceService.getPrefAsString(choice) === 'false';
    const wanted = recordsIn<AlertPushRecord>(CONTENT).filter(({ type }) => !hasNoPrices || !isPriceAlert(type));
    // Reads and describes in one step, so that a failure in either costs this one record and not
    // the whole push.
    const describe = (record: AlertPushRecord) => this.describe(null, readPush(record, this.describeSymbol)) ?? [];
    for (const data of this.readAll(wanted, describe)) {
      this.notificationService.notify(NotificationTypes.AlertPopUp, {
        data,
        panelClass: 'snack-fail',
        interval: TimeIntervals.Infinite,
      });
    }
  }

  /** Answers come in order: the names are there before the notifications that need them. */
  private askForAnalystNames(): void {
    if (this.hasAskedForNames) return;
    // Set on sending and not on the answer, so two lists requested in quick succession ask for the
    // names once.
    this.hasAskedForNames = true;
    const segs = [MasterDataSegment.AnalystCompany, MasterDataSegment.AnalystGrades];
    const parameters = { id: `TREND|${segs.join()}`, exgs: [], segs };
    this.priceService.sendToPrice(false, Channels.PriceMeta, parameters, PriceMessageTypes.MarketMeta);
  }

  private async settle(change: Promise<AlertOutcome | undefined>): Promise<AlertOutcome | undefined> {
    const outcome = await change;
    // An answered change has the list asked for again in processAnswer. Without an answer that
    // doesn't happen, though the change may have been made, so it is done here.
    if (outcome?.kind === 'unknown') this.refreshActiveAlerts();
    return outcome;
  }

  private processAnswer(answer: ParsedPriceAnswer): void {
    // An answer without a token is read as the empty text. What comes back has lost its request
    // number.
    const token = this.latestLists.read(answer.TKN?.[0] ?? '');
    if (token === undefined) return; // the user has asked for another list since
    const state: AlertsListState = {
      isDataLoaded: true,
      token,
      paginationData: pageOf(answer),
      ...(isFailedStatus(answer.STC) && { failure: this.failureOf(answer) }),
    };
    const operation = operationOf(answer);
    switch (operation) {
      case AlertOperation.List:
        // Before the state is emitted, because subscribers read the array as soon as they hear of
        // it.
        this.processActiveAlerts(answer);
        this._$activeData.next(state);
        break;
      case AlertOperation.NotificationList:
      case AlertOperation.NotificationInquiry:
        this.processTriggeredAlerts(answer);
        this._$dataLoaded.next({ ...state, responseData: { isSeenTriggeredData: true } });
        break;
      case AlertOperation.Notification:
        this.processNotificationAlert(answer);
        // The alert may have left the active list by going off, and the notifications have one
        // more.
        this.refreshLists();
        break;
      case AlertOperation.Acknowledge:
        break; // whoever has asked tells
      case AlertOperation.Save:
      case AlertOperation.Update:
      case AlertOperation.Delete:
        // Done for a refusal too: the user is told, and the list on screen is asked for again
        // either way.
        this.displaySnackBar(answer);
        this.refreshActiveAlerts();
        break;
      default:
        this.loggerService.logWarning(`Unknown answer about alerts: ${String(operation)}`, CATEGORY);
    }
  }

  /**
   * Gives the back end's own words where there are some, and a general text otherwise.
   */
  private failureOf({ DSC }: ParsedPriceAnswer): AlertsListState['failure'] {
    return { kind: 'refused', reason: DSC ?? this.texts.DATA_NOT_LOADED };
  }

  private processActiveAlerts({ CONTENT }: ParsedPriceAnswer): void {
    this.activeAlertArray = alertsIn(CONTENT).map(record => readAlert(record, this.describeSymbol));
  }

  private refreshLists(): void {
    // Active alerts are asked for again by the store itself; for notifications it only gives this
    // signal, and whoever shows them has to ask.
    this._$dataLoaded.next({ isDataLoaded: true, responseData: { isNewNotification: true } });
    this.refreshActiveAlerts();
  }

  /** For the screen that shows them: a changed alert, or one that went off, may belong there no more. */
  private refreshActiveAlerts(): void {
    // Needs both an earlier request to repeat and somebody listening. The list is empty from here
    // until the answer comes.
    if (this.lastActiveRequest && this._$activeData.observed) this.requestAlertsList(this.lastActiveRequest);
  }

  /** Leaves out what can't be read. */
  private readAll<Entry, Result>(entries: readonly Entry[], read: (entry: Entry) => Result): Result[] {
    // An array of one or of none lets flatMap drop a failed entry and keep the order: of three
    // entries with a broken second, the first and third remain and one error is logged.
    return entries.flatMap(entry => {
      try {
        return [read(entry)];
      } catch (error) {
        this.loggerService.logError('An alert could not be read', CATEGORY, error);
        return [];
      }
    });
  }

  private reset(): void {
    // Calls screenFields again for fresh starting values and assigns them one by one, as a setter
    // call would.
    Object.assign(this, screenFields());
    this.clearTriggeredData();
    this.clearActiveAlertsData();
    this.lastActiveRequest = undefined;
    // Also replaces the value that is replayed, so the next subscriber doesn't get the last state
    // of the session that has ended.
    this._$dataLoaded.next({ isDataLoaded: false });
  }
}

/** Lists and notifications name it apart. */
function idOf(alertId: string): object {
  return { alertID: alertId, alertId };
}

function pageOf({ PAGE, NOR }: ParsedPriceAnswer): Partial<AlertPage> | undefined {
  // PAGE goes before NOR when both are there. NOR is compared with undefined, so a count of 0 is
  // still passed on as a total of 0.
  if (isObject(PAGE)) return PAGE;
  return NOR === undefined ? undefined : { totalElements: NOR };
}
