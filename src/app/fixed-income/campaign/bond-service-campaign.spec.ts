/*
 * Renders the notice with different dialog data and campaign markup and compares the buttons it
 * offers. For a first notice with a video it goes on to click the first button and expects the
 * video to appear.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { ProductNotice } from '@app/stores/trading/user/service-campaign-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { BondServiceCampaignComponent } from './bond-service-campaign.component';

const texts = {
  GO_TO_ASTCLS: 'Show bonds',
  INVEST_TODAY: 'Invest',
  LEARN_MORE: 'Learn more',
  REMIND_ME_LATER: 'Later',
};
const VIDEO = '<video src="assets/bonds.mp4"></video>';

describe('BondServiceCampaignComponent', () => {
  // A first notice offers to learn more only if there is a video to show. A reminder has its own
  // two buttons, even with a video in the markup.
  it.each([
    { requestType: ProductNotice.First, video: VIDEO, buttons: ['Learn more', 'Invest'] },
    { requestType: ProductNotice.First, video: '', buttons: ['Invest'] },
    { requestType: ProductNotice.Reminder, video: VIDEO, buttons: ['Show bonds', 'Later'] },
  ])('offers $buttons', async ({ requestType, video, buttons }) => {
    const surroundings = new PriceSurroundings();
    surroundings.localization.language = texts;
    // An empty object is enough for the dialog reference, because the only button clicked here
    // doesn't close the dialog.
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        provideRouter([]),
        { provide: MAT_DIALOG_DATA, useValue: { requestType } },
        { provide: MatDialogRef, useValue: {} },
      ],
    });
    // The video stands inside the agreement, so the splitting of the markup is tested along with
    // the component.
    const notice = { serviceCampaignMessage: 'Bonds are here', serviceCampaignAgreement: `<p>They pay.</p>${video}` };
    TestBed.inject(TradeUserDataStore).newAssetClassServiceCampaignEntity.setValues(notice);
    const fixture = TestBed.createComponent(BondServiceCampaignComponent);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const offered = [...element.querySelectorAll<HTMLElement>('mat-dialog-actions button')];
    expect(offered.map(button => button.textContent.trim())).toEqual(buttons);
    // It would play on its own, so it must not be on the page before it is asked for.
    expect(element.querySelector('video')).toBeNull();
    // A reminder has two buttons as well, so their number alone doesn't tell the case with a video
    // to open.
    if (buttons.length !== 2 || requestType !== ProductNotice.First) return;
    offered[0]?.click();
    await fixture.whenStable();
    expect(element.querySelector('mat-dialog-content')?.innerHTML).toContain('assets/bonds.mp4');
  });
});
