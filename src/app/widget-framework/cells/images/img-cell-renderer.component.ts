/*
 * Looks up a logo by the manager named in the row, in the size and kind the grid's context asks
 * for. The base class calls `findAddress` at the start and at each refresh, and shows whatever
 * address comes back.
 */
import { Component, inject } from '@angular/core';
import { ImageSize } from '@protocol/codes/market-data';
import { ImageType } from '@app/constants/images';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { CellParams } from '../cell-params';
import { CompanyLogoComponent } from './company-logo.component';
import { LogoCellRenderer } from './logo-cell-renderer';

interface ManagedRow {
  readonly description?: string;
  readonly manager?: string;
}

/** The logo of who manages a product. Cash has no manager. */
@Component({
  selector: 'app-img-cell-renderer',
  imports: [CompanyLogoComponent],
  template: `<app-company-logo [address]="address()" />`,
  styles: ':host { display: grid; align-items: center; height: 100% }',
})
export class ImgCellRendererComponent extends LogoCellRenderer<ManagedRow> {
  private readonly priceHelperService = inject(PriceHelperService);

  protected override findAddress({
    data,
    context: { imageSize = ImageSize.Medium, imageTypes = ImageType.CompanyImage },
  }: CellParams<ManagedRow, string>): undefined | Promise<string | undefined> {
    const { description, manager } = data ?? {};
    // Cash is known by its description in any case of letters, so "Cash" counts too, even if a
    // manager is given. "N/A" must match exactly. Each of these leaves the cell empty instead of
    // asking for a picture that stands for nobody.
    if (description?.toUpperCase() === 'CASH' || !manager || manager === 'N/A') return undefined;
    return this.priceHelperService.getImageURL(imageSize, imageTypes, manager, 'EN');
  }
}
