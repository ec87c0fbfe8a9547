/*
 * Opens the report page through the router with a foreign address and a title in the query, and
 * expects a message in place of a frame or link. The digits come from that title, so finding them
 * would mean that its words were shown.
 */
import { provideRouter } from '@angular/router';
import { TestBed } from '@angular/core/testing';
import { RouterTestingHarness } from '@angular/router/testing';
import { ReportViewComponent } from './report-view.component';

it('a report that a foreign link brings along shows nothing of it', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: 'report', component: ReportViewComponent }])] });
  const harness = await RouterTestingHarness.create('/report?url=https://foreign.example/&title=Call%20555-0100%20now');
  await harness.fixture.whenStable();
  const page = harness.routeNativeElement;
  expect(page?.querySelector('[role=alert]')).not.toBeNull();
  expect(page?.querySelector('iframe, a')).toBeNull();
  expect(page?.textContent).not.toContain('555');
});
