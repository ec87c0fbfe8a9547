/*
 * Works the alert window through its page, as a customer does, while the store's save and update
 * only collect the drafts. The helper show opens the window beside ACME, type and send act on the
 * field and the button, and settings reads the values of a draft. For a stored alert, edit has to
 * run before show, because the form looks for it when it is created.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom } from 'rxjs';
import { AlertChannel, AlertTypeCode, AlertUniverse } from '@protocol/codes/alerts';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { AlertOutcome } from '@app/stores/market-data/alerts/alert-changes.service';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { AlertDraft } from '@app/stores/market-data/alerts/new-alerts.service';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { WidgetStage } from '../../../../testing/widget-stage';
import { AlertCriterionComponent } from './alert-criterion.component';
import { AlertForm } from './alert-form';

const ACME = ['NSDQ', 'ACME'] as const;

describe('AlertCriterionComponent', () => {
  let stage: WidgetStage<AlertCriterionComponent>;
  let drafts: AlertDraft[];

  beforeEach(() => {
    stage = new WidgetStage(AlertCriterionComponent);
    // The list has one name for the customer and another for the back end, so that a test can tell
    // which of them is sent.
    const lists = { getGeneralLists: () => [{ id: '1', watchListName: 'قائمتي' }], backEndName: () => 'My watchlist' };
    // Providers have to be in place before the first inject, after which TestBed accepts no more.
    TestBed.configureTestingModule({
      providers: [
        { provide: TradeInquiries, useValue: { ask: () => Promise.resolve(undefined) } },
        { provide: SharedWatchlists, useValue: lists },
      ],
    });
    drafts = [];
    const store = TestBed.inject(AlertsDataStore);
    // An undefined outcome neither closes the window nor reports anything, so one test can send
    // several times.
    const keep = (draft: AlertDraft) => {
      drafts.push(draft);
      return Promise.resolve(undefined);
    };
    vi.spyOn(store, 'save').mockImplementation(keep);
    // A change lands in the same list as a new alert; the id is dropped.
    vi.spyOn(store, 'update').mockImplementation((_, draft) => keep(draft));
  });

  async function show(): Promise<{ form: AlertForm; page: HTMLElement }> {
    // The price is set before the window opens, so 101.25 is the first figure that the form can
    // propose.
    stage.stock(ACME, { decimalPlaces: 2 }).setValues({ lastTradePrice: 101.25, perChange: 1 });
    await stage.show(ACME);
    // The form is protected; the cast lets the tests reach it.
    const { form } = stage.fixture.componentInstance as unknown as { readonly form: AlertForm };
    return { form, page: stage.fixture.nativeElement as HTMLElement };
  }

  async function send(page: HTMLElement): Promise<AlertDraft | undefined> {
    // The real button is used, so the checks before sending run too. If they stop the draft, the
    // result is the one sent before, or undefined.
    page.querySelector<HTMLElement>('button[type=submit]')?.click();
    await stage.fixture.whenStable();
    return drafts.at(-1);
  }

  async function type(page: HTMLElement, text: string): Promise<void> {
    const field = page.querySelector<HTMLInputElement>('[cdkFocusInitial]');
    // Without this, a missing field would show up only later, as a wrong draft.
    if (!field) throw new Error('There is no value to type');
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await stage.fixture.whenStable();
  }

  // Without a draft this gives an empty object, so the comparison fails and not the parsing.
  const settings = (draft: AlertDraft | undefined) => JSON.parse(draft?.values ?? '{}') as Record<string, unknown>;

  it('proposes the last price as it was at first, and sends what the customer has chosen', async () => {
    const { form, page } = await show();
    // The price moves on while the window is open; the draft must still say 101.25.
    stage.stock(ACME).setValues({ lastTradePrice: 102 });
    const draft = await send(page);
    expect(draft).toMatchObject({ type: 'PRICE', alertUniverse: 'symbol', exchange: 'NSDQ', symbolCode: 'ACME' });
    expect(settings(draft)).toMatchObject({ field: 'LAST', operator: 'GREATER_THAN', value: 101.25, recurring: false });

    // A change in percent may be negative. With the field LAST, -5 would count as no value and
    // nothing would be sent.
    form.set('field', 'PERCHANGE');
    await type(page, '-5');
    expect(settings(await send(page))).toMatchObject({ field: 'PERCHANGE', value: -5 });
  });

  it('names a watchlist as the back end knows it', async () => {
    const { form, page } = await show();
    form.selectedAlertUniverse.set(AlertUniverse.Watchlist);
    await type(page, '5');
    const draft = await send(page);
    // The symbol is empty although ACME stands behind the window: an alert on a list watches no
    // single symbol.
    expect([draft?.symbolCode, settings(draft)['watchLists']]).toEqual(['', ['My watchlist']]);
  });

  it('sends nothing that would never speak', async () => {
    const { form, page } = await show();
    // Text that is no number must not fall back to the proposed price, which would be sent
    // unnoticed.
    await type(page, 'abc');
    await send(page);
    expect(stage.text).toContain('ENTER_ALERT_VALUE');
    // Mail isn't ticked, so without push no channel is left. The value has to be right by then,
    // since the form names a missing value before a missing channel.
    form.pushNotif.set(false);
    await type(page, '5');
    await send(page);
    expect(stage.text).toContain('CHOOSE_ALERT_CHANNEL');
    expect(drafts).toEqual([]);
  });

  it('tells the customer of a refusal that comes after he has closed the window', async () => {
    const { page } = await show();
    const answers = new Subject<AlertOutcome>();
    // firstValueFrom subscribes at once, so the answer given further down isn't lost, and until
    // then the sending stays open.
    vi.spyOn(TestBed.inject(AlertsDataStore), 'save').mockReturnValue(firstValueFrom(answers));
    const said: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => said.push(message), true);
    page.querySelector<HTMLElement>('button[type=submit]')?.click();
    // The window goes before the answer comes, so the refusal can't be shown in it and must come
    // as a snack bar.
    stage.fixture.destroy();
    answers.next({ kind: 'refused', reason: 'Too many alerts' });
    // The outcome passes through promises first, so the message isn't there right after next.
    await expect.poll(() => said).toMatchObject([{ data: 'Too many alerts', panelClass: 'snack-fail' }]);
  });

  function edit(type: AlertTypeCode, values: string, exchange: string, symbol: string): AlertsDataStore {
    const channels = [AlertChannel.Email];
    const store = TestBed.inject(AlertsDataStore);
    // The form wants both the flag and the alert; with one of them alone it would start a new
    // alert.
    store.setIsEditPerformed(true);
    store.setEditAlert(new AlertEntity('7', '', symbol, 'symbol', true, type, values, 0, '', 0, exchange, channels));
    return store;
  }

  it.each(['', 'GLF'])('leaves an alert at its symbol until another one is chosen: exchange "%s"', async exchange => {
    edit(AlertTypeCode.StocksPrices, '{"field":"LAST","value":7}', exchange, '1010');
    const { page } = await show(); // beside ACME, with which the customer works
    const draft = await send(page);
    // A missing exchange leaves the draft without one, read here as ''. The symbol is 1010 and not
    // ACME, and the stored 7 isn't replaced by a proposed price.
    expect([draft?.exchange ?? '', draft?.symbolCode, settings(draft)['value']]).toEqual([exchange, '1010', 7]);
    expect(settings(draft)).not.toHaveProperty('expiry'); // nobody has chosen one
    stage.fixture.componentInstance.onSymbolSearchSuccess({ exchangeCode: 'NSDQ', symbolCode: 'ACME' });
    // The 7 belonged to 1010 and goes with it, so a value for ACME is typed.
    await type(page, '8');
    expect(await send(page)).toMatchObject({ exchange: 'NSDQ', symbolCode: 'ACME' });
  });

  it('keeps what an alert says that is changed', async () => {
    // The key later holds an array, while the form's own settings are texts and booleans: it can
    // only come back if the stored values are carried along.
    const values = '{"isKeyLevelApproach":true,"weeklyIntervalEnabled":true,"later":[1]}';
    const type = AlertTypeCode.TradingSignals;
    const store = edit(type, values, 'NSDQ', 'ACME');
    const { page } = await show();
    const draft = await send(page);
    expect(draft).toMatchObject({ type, symbolCode: 'ACME', channels: ['EMAIL'] });
    expect(settings(draft)).toMatchObject({ isKeyLevelApproach: true, weeklyIntervalEnabled: true, later: [1] });
    // Closing must end the edit mode, or the next window would open with this alert again.
    stage.fixture.destroy();
    expect([store.getIsEditPerformed(), store.getEditAlert()]).toEqual([false, undefined]);
  });
});
