/*
 * Checks that a notification opened in the list reaches the view slot as its selected alert, once
 * with a document and once with an article.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { AlertTypeCode } from '@protocol/codes/alerts';
import { AlertEntity, AlertNotificationEntity } from '@app/stores/market-data/alerts/alert-entity';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { AlertsNotificationsComponent } from './alerts-notifications.component';
import { AlertsPageComponent } from './alerts-page.component';

describe('AlertsPageComponent', () => {
  it.each([
    ['the document of a report', { url: 'https://bank.example/r.pdf', title: 'Results' }],
    ['an article', { id: 'n1', title: 'Results' }],
  ])('shows %s beside the list', async (_, occurrence) => {
    TestBed.configureTestingModule({ providers: [...new PriceSurroundings().providers, provideRouter([])] });
    const fixture = TestBed.createComponent(AlertsPageComponent);
    await fixture.whenStable();
    const alert = new AlertEntity('1', '', '', 'symbol', true, AlertTypeCode.StocksPrices, '{}');
    // The body is a JSON array that holds the occurrence as its one element.
    const notification = new AlertNotificationEntity('2', JSON.stringify([occurrence]), alert, false, 0);
    // Fires the output on the child directly, so the test needs no loaded rows.
    fixture.debugElement.query(By.directive(AlertsNotificationsComponent)).triggerEventHandler('opened', notification);
    // The slot exists only after the template has rendered with the new subject.
    await fixture.whenStable();
    const slot = fixture.debugElement.query(By.directive(ViewSlotComponent)).componentInstance as ViewSlotComponent;
    // A partial match, since the subject also carries keys that the occurrence lacks, such as
    // strategy.
    expect(slot.inputs()).toMatchObject({ selectedAlert: occurrence });
  });
});
