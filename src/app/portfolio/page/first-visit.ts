import { inject, untracked } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { Preferences } from '@app/core/preferences/preferences';
import { TutorialGuideService } from '@app/widget-framework/tour/tutorial-guide.service';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

/** What a customer reads who sees a page for the first time, by the preference that remembers it. */
const introductions = {
  [Preferences.PortfolioTourGuide]: { title: 'PORTFOLIO', text: 'TOUR_PORTFOLIO' },
  [Preferences.WealthPortfolioTourGuide]: { title: 'TOUR_WEALTH_TITLE', text: 'TOUR_WEALTH' },
} as const satisfies Partial<Record<Preferences, Readonly<Record<'title' | 'text', TranslationKey>>>>;

/** Phones and the desktop application have no room or no need for it. To be called in the constructor of a widget. */
export function introduce(page: keyof typeof introductions): void {
  const { isDesktopWrapper, isMobileDevice } = inject(DeviceInformationService);
  const dialogRenderService = inject(DialogRenderService);
  const texts = injectTexts();
  const tutorialGuideService = inject(TutorialGuideService);
  if (isDesktopWrapper || isMobileDevice) return;
  whileInView(release => {
    release(() => {
      tutorialGuideService.close(page);
    });
    untracked(() => {
      if (dialogRenderService.isPageCovered()) return; // there is another time
      const { title, text } = introductions[page];
      const popover = { title: texts[title], description: texts[text] };
      tutorialGuideService.startTutorial(page, { doneBtnText: texts.CLOSE, showProgress: false }, [{ popover }]);
    });
  });
}
