/*
 * Shows a page of the institution in a frame and puts the address of the service agreement into
 * it. The frame's address is computed from theme, language and wrapper. Each time the frame has
 * loaded, linkAgreement looks up the configured address and changes the page inside, so the page
 * has to come from the same origin.
 */
import { Component, ElementRef, computed, inject, viewChild } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { ThemeService } from '@app/core/theme/theme.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/**
 * The institution's page about itself, with the version of the application. Addresses come from the configuration, not
 * from who opens it: on phones those would stand in a link that anybody can write.
 */
@Component({
  selector: 'app-about-us',
  imports: [PreferenceItemComponent, SafePipe],
  template: `
    <app-preference-item [item]="this" [title]="texts.ABOUT_US">
      <iframe #frame [src]="address() | safe" [title]="texts.ABOUT_US" (load)="linkAgreement()"></iframe>
      <p class="muted">
        {{ texts.VERSION }} <span class="num">{{ version }}</span>
      </p>
    </app-preference-item>
  `,
  styles: `
    app-preference-item {
      flex: 1;
    }
    /* The page has a margin of its own */
    iframe {
      width: calc(100% + 2 * var(--sp-4));
      height: 400px;
      margin-inline: calc(-1 * var(--sp-4));
      border: 0;
    }
  `,
})
export class AboutUsComponent extends PreferenceItemBase {
  private readonly configService = inject(ConfigService);
  private readonly themeService = inject(ThemeService);
  /**
   * Reading a required view child before the view exists throws. It is read in linkAgreement
   * alone, which the frame's own load event starts.
   */
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');

  protected readonly version = inject(ComponentUtilHelperService).appVersion;
  /**
   * There is one page for each language, and the rest goes into the query. A base theme of Dark
   * with the language EN gives about-us-en.html?theme=dark, and the wrapper adds
   * &isDesktopWrapper=true.
   */
  protected readonly address = computed(() => {
    const parameters = new URLSearchParams({ theme: this.themeService.getBaseTheme().toLowerCase() });
    if (this.isDesktopWrapper) parameters.set('isDesktopWrapper', 'true');
    const language = this.localizationService.activeLanguageCode.toLowerCase();
    return `shared-remote-resources/about-us-${language}.html?${parameters}`;
  });

  protected override onInit(): void {
    // Without a dialog around it, the component counts as opened from the settings page.
    this.isPrefInvokeFromSettingsPage = !this.dialogPlace.dialogRef;
  }

  /** The page has a place for the agreement, which it doesn't know itself. */
  protected async linkAgreement(): Promise<void> {
    // A missing configuration becomes an empty object, so both addresses are undefined and the
    // link is taken out below.
    const { arUrl, enUrl } = (await this.configService.getStringConfigVal('serviceAgreement')) ?? {};
    const address = this.localizationService.isRTL() ? arUrl : enUrl;
    // contentDocument is null when the browser denies access to the page, and the element may be
    // absent; in both cases the steps below do nothing.
    const link = this.frame().nativeElement.contentDocument?.getElementById('enTnc');
    // Without an address the element goes away altogether, so that no link without a target is
    // left.
    if (address) link?.setAttribute('href', address);
    else link?.remove();
  }
}
