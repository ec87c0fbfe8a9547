/*
 * Finds a company's logo in one of three ways and leaves the loading and the late answers to
 * `LogoCellRenderer`. The column's `baseUrlType` goes before anything in the grid's context; after
 * that, the context's image type decides whether the symbol or the company identifies the picture.
 */
import { Component, inject } from '@angular/core';
import { ImageSize } from '@protocol/codes/market-data';
import { ImageType } from '@app/constants/images';
import { PriceImages } from '@app/core/price/price-images.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { CellParams } from '../cell-params';
import { CompanyLogoComponent } from './company-logo.component';
import { LogoCellRenderer } from './logo-cell-renderer';

interface CompanyRow {
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly company?: string;
}

/** The logo of a company: at the address in the cell, or by what the grid's context asks for. */
@Component({
  selector: 'app-image-cell-renderer',
  imports: [CompanyLogoComponent],
  template: `<app-company-logo [address]="address()" />`,
  styles: ':host { display: grid; align-items: center; height: 100% }',
})
export class ImageCellRendererComponent extends LogoCellRenderer<CompanyRow> {
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceImages = inject(PriceImages);

  protected override findAddress(
    params: CellParams<CompanyRow, string>,
  ): string | undefined | Promise<string | undefined> {
    const { value, data, baseUrlType, context } = params;
    // Here the cell's value leads to the picture and the size is the column's own; the context
    // isn't consulted.
    if (baseUrlType) return this.priceImages.getImageAddress(value ?? '', params.imageSize);
    const { imageSize = ImageSize.Medium, imageTypes = ImageType.CompanyImage } = context;
    // The row may not have arrived yet. Its fields are then missing, no address is found, and a
    // later refresh tries again.
    const { exchangeCode = '', symbolCode = '', company } = data ?? {};
    if (imageTypes === ImageType.CompanyImageNew) {
      // Needs the symbol code; without one no address is asked for and nothing is drawn.
      return symbolCode && this.priceHelperService.getCompanyLogoUrl(imageSize, exchangeCode, symbolCode);
    }
    // The older kinds of image go by company, not by symbol, so a row without a company has no
    // logo.
    return company && this.priceHelperService.getImageURL(imageSize, imageTypes, company, 'EN');
  }
}
