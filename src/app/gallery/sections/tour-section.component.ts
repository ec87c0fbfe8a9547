/*
 * Runs a guided tour over the elements of its own template. A click resets the tour's preference
 * and then passes the tour service the same key and three steps. The texts are translated while
 * the steps are built, so each start uses the language of that moment.
 */
import { Component, inject } from '@angular/core';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TutorialGuideService } from '@app/widget-framework/tour/tutorial-guide.service';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-tour-section',
  imports: [SayPipe],
  providers: [SayPipe],
  template: `
    <h2>{{ 'A guided tour' | say: 'جولة إرشادية' }}</h2>
    <p class="first">{{ 'Last price 12.35' | say: 'آخر سعر 12.35' }}</p>
    <p class="second">{{ 'Your orders' | say: 'أوامرك' }}</p>
    <button class="btn" (click)="start()">{{ 'Start the tour' | say: 'ابدأ الجولة' }}</button>
  `,
})
export class TourSectionComponent {
  private readonly preferenceService = inject(PreferenceService);
  /**
   * The pipe is listed under providers as well as imports: the import serves the template, the
   * provider makes this injection possible.
   */
  private readonly sayPipe = inject(SayPipe);
  private readonly tutorialGuideService = inject(TutorialGuideService);

  protected start(): void {
    // Clearing the flag first makes each run begin from the same stored state, whatever an earlier
    // one left there.
    this.preferenceService.setBoolPref(Preferences.OneStopTradeTourGuide, false);
    // The second step points at a class that no element of this template has, so the list includes
    // a step without a target.
    this.tutorialGuideService.startTutorial(Preferences.OneStopTradeTourGuide, {}, [
      this.step('.first', 'Price', 'السعر', 'It follows the market by itself.', 'يتابع السوق تلقائيًا.'),
      this.step('.nowhere', 'Missing', 'غير موجود', 'Nobody sees this step.', 'لا يرى أحد هذه الخطوة.'),
      this.step('.second', 'Orders', 'الأوامر', 'Open and filled orders of today.', 'أوامر اليوم المفتوحة والمنفذة.'),
    ]);
  }

  /**
   * Puts the component's tag before the selector, so .first becomes app-tour-section .first and
   * cannot match the same class elsewhere on the page.
   */
  private step(place: string, title: string, arabicTitle: string, text: string, arabicText: string) {
    const description = this.sayPipe.transform(text, arabicText);
    return {
      element: `app-tour-section ${place}`,
      popover: { title: this.sayPipe.transform(title, arabicTitle), description },
    };
  }
}
