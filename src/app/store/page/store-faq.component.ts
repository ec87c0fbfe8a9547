/*
 * Shows published FAQ pages in a frame and works out which page that is. The topics on offer
 * depend on the kinds in StoreMenu, and the chosen one is kept in activeTabId. From it, the
 * language and the theme, iframeUrl builds the address; the short card skips the topic and takes
 * the page named 'min'.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { FeatureConfig } from '@app/config/feature-config';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { ThemeService } from '@app/core/theme/theme.service';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { Inquiries } from '@app/widget-framework/component-util/inquiries.service';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { SectionLinkComponent } from '@app/widget-framework/small-screens/section-link.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { StoreFaqTab, faqTopics } from './faq-topics';

/** Published in English alone. */
const ASIAN_BONDS = 'bond-asia';

/** Answers to what customers ask about the investment store: all topics, or a short card for other screens. */
@Component({
  selector: 'app-store-faq',
  imports: [ChoiceFieldComponent, SafePipe, SectionLinkComponent, SelectFieldComponent],
  templateUrl: './store-faq.component.html',
  styleUrl: './store-faq.component.scss',
})
export class StoreFaqComponent extends BaseWidgetComponent {
  readonly fullView = input(true);

  private readonly commonHelperService = inject(CommonHelperService);
  private readonly storeMenu = inject(StoreMenu);
  private readonly themeService = inject(ThemeService);
  protected readonly inquiries = inject(Inquiries);

  protected readonly StoreFAQ = WidgetTypes.StoreFAQ;
  /**
   * Starts with the overview, which has no kind and is therefore among the tabs whatever is sold.
   */
  protected readonly activeTabId = signal(StoreFaqTab.overview);
  /**
   * A topic without a kind is kept in any case, the others only if their kind is sold. With ETF
   * alone, the tabs are overview, ETFs and technical terms.
   */
  protected readonly faqTabs = computed(() => {
    const kinds = this.storeMenu.kinds();
    const topics = faqTopics.filter(({ kind }) => !kind || kinds.has(kind));
    return topics.map(({ id, label }) => ({ value: id, viewValue: this.texts[label] }));
  });
  protected readonly iframeUrl = computed(() =>
    this.addressOf(this.fullView() ? this.pageOf(this.activeTabId()) : 'min'),
  );

  /**
   * The id of a topic is the name of its page. Only the bond topic can lead to a different one,
   * and only while the language is 'en'.
   */
  private pageOf(topic: StoreFaqTab): string {
    const isAsian = this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.ReplaceFAQBondPage);
    return topic === StoreFaqTab.Bond && isAsian && this.language === 'en' ? ASIAN_BONDS : topic;
  }

  private get language(): string {
    return this.localizationService.activeLanguageCode.toLowerCase();
  }

  /** The page takes what follows "?" as a class, by which it is light or dark. */
  private addressOf(page: string): string {
    // Topic 'etf', language 'en' and a theme called Dark give faq/faq-etf-en.html?theme-dark.
    // Language and theme are put in lower case to fit this pattern.
    return `shared-remote-resources/faq/faq-${page}-${this.language}.html?theme-${this.themeService.activeTheme.toLowerCase()}`;
  }
}
