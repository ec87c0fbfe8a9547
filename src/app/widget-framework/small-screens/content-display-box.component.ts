import { Component, computed, input, linkedSignal } from '@angular/core';
import { IconComponent } from '../icon/icon.component';

const PICTURE_WIDTH = 80;

/** A card in a list of articles: picture, title in two lines, and where it comes from. The row around it is pressed. */
@Component({
  selector: 'app-content-display-box',
  imports: [IconComponent],
  template: `
    <span class="picture" [style.width.px]="imageContainerWidth()">
      @if (address(); as src) {
        <img [src]="src" alt="" loading="lazy" (error)="isBroken.set(true)" />
      } @else if (!imageTitle()) {
        <app-icon [name]="icon()" />
      }
      @if (imageTitle()) {
        <span class="sym" [class.picture__title]="address()">{{ imageTitle() }}</span>
      }
    </span>
    <span class="grow">
      <span class="title" [title]="title()">{{ title() }}</span>
      <span class="hint cut">{{ fullDescription() }}</span>
    </span>
  `,
  styleUrl: './content-display-box.component.scss',
})
export class ContentDisplayBoxComponent {
  readonly title = input('');
  readonly isNews = input(false);
  /** An address, or the name of an icon. */
  readonly imageUrl = input('');
  /** Stands on the picture, or in its place. */
  readonly imageTitle = input('');
  readonly fullDescription = input('');
  readonly imageContainerWidth = input(PICTURE_WIDTH);

  protected readonly isBroken = linkedSignal({ source: this.imageUrl, computation: () => false });
  protected readonly address = computed(() => (this.isBroken() ? undefined : URL.parse(this.imageUrl())?.href));
  protected readonly icon = computed(() => {
    const isIcon = !!this.imageUrl() && !URL.canParse(this.imageUrl());
    return isIcon ? this.imageUrl() : this.isNews() ? 'newspaper' : 'file-text';
  });
}
