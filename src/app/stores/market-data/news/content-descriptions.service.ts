/*
 * Fills in the display values of news and announcement entities. The describe methods set heading,
 * headline and source before the age, because the footer is put together from the source name
 * already on the item. Every change passes through one private method, which sets the values and
 * then adds the item to the frame batch. Pictures come from the item's own image, a fixed icon or,
 * for news in mixed lists, a lookup that finishes later.
 */
import { Injectable, inject } from '@angular/core';
import { ImageSize } from '@protocol/codes/market-data';
import { ImageType } from '@app/constants/images';
import { FrameBatch } from '@app/core/live/frame-batch';
import { PriceImages } from '@app/core/price/price-images.service';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ANNOUNCEMENT_ICON, ContentDetail, NewsAnnouncementEntity } from './news-announcement-entity';

const NO_SOURCE = '-';

/** Gives news and announcements what customers read of them: age, origin and picture. */
@Injectable({ providedIn: 'root' })
export class ContentDescriptions {
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceImages = inject(PriceImages);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  describeNews(item: NewsAnnouncementEntity, headline = item.title): void {
    // A source id takes precedence: if it is unknown the result is "-", even when the item carries
    // a source name of its own.
    const sourceName = item.source ? this.nameSource(item.source) : item.sourceName || NO_SOURCE;
    this.update(item, { type: 'NEWS', heading: item.title, headline, sourceName });
    this.setImages(item);
    this.renewAge(item);
  }

  describeAnnouncement(item: NewsAnnouncementEntity): void {
    const sourceName = this.priceHelperService.getDisplayExchangeCode(item.exchangeCode);
    const { title } = item;
    this.update(item, { type: 'ANNS', heading: title, headline: title, sourceName, imgURL: ANNOUNCEMENT_ICON });
    this.renewAge(item);
  }

  /** Items of a combined list name their provider, and no picture: it is found by their id. */
  describeMixed(item: NewsAnnouncementEntity): void {
    if (item.type === 'ANNS') {
      this.describeAnnouncement(item);
      return;
    }
    this.update(item, { heading: item.title, headline: item.title, sourceName: item.provider });
    this.renewAge(item);
    // Not awaited: the texts are set at once, and the pictures follow in an update of their own.
    void this.findImages(item);
  }

  /** An item may stand on the page for hours. */
  renewAge(item: NewsAnnouncementEntity): void {
    const duration = this.priceHelperService.getTimeOffsetString(item.lastUpdated || item.dateTime);
    // An empty part is dropped together with its separator: "2h" and "ABC" give "2h | ABC", while
    // "2h" alone stays "2h".
    this.update(item, { duration, footer: [duration, item.sourceName].filter(Boolean).join(' | ') });
  }

  setImages(item: NewsAnnouncementEntity): void {
    const { image } = item;
    if (!image) return;
    this.update(item, {
      imgURLSmall: this.priceImages.getImageAddress(image, ImageSize.Small),
      imgURL: this.priceImages.getImageAddress(image, ImageSize.Medium),
      imgURLLarge: this.priceImages.getImageAddress(image, ImageSize.Large),
    });
  }

  nameSource(id: string): string {
    return this.priceMasterDataStore.getNewsSources().find(source => source.id === id)?.description ?? NO_SOURCE;
  }

  private async findImages(item: NewsAnnouncementEntity): Promise<void> {
    const find = (size: ImageSize) =>
      this.priceHelperService.getImageURL(size, ImageType.NewsImage, item.id, item.language || undefined);
    // Both lookups finish, one after the other, before either address is set; a size without a
    // result gets an empty one. Here imgURL holds the small size, whereas setImages gives it the
    // medium one.
    this.update(item, {
      imgURL: (await find(ImageSize.Small)) ?? '',
      imgURLLarge: (await find(ImageSize.Large)) ?? '',
    });
  }

  private update(item: NewsAnnouncementEntity, values: Partial<ContentDetail>): void {
    item.setValues(values);
    this.frameBatch.add(item);
  }
}
