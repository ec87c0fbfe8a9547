import { Component, computed, inject, input } from '@angular/core';
import { DepthSide } from '@protocol/codes/market-data';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { LocalizationService } from '@app/core/localization/localization.service';
import { DepthDisplayEntity } from '@app/stores/market-data/depth/depth-display-entity';
import { DepthLook, depthLines } from './depth-lines';

/** The bids or the asks of a book. Prices meet in the middle. */
@Component({
  selector: 'app-depth-side',
  imports: [FormatNumberFilterPipe],
  template: `
    <div class="head">
      <span class="first">{{ firstTitle() }}</span>
      <span>{{ texts.QUANTITY }}</span>
      <span class="price">{{ isAsk() ? texts.ASK : texts.BID }}</span>
    </div>
    @for (line of lines(); track $index) {
      <div>
        <i class="bar" [style.width.%]="line.bar"></i>
        <span class="first orders num">{{ line.first }}</span>
        <span class="num">{{ line.quantity }}</span>
        <b class="price num" [class.is-best]="line.isBest" [title]="line.isBest ? texts.BEST_OF_ALL_EXCHANGES : ''">
          {{ line.price }}
        </b>
      </div>
    }
    <div class="total">
      @if (total() > 0) {
        <span class="first"></span>
        <span class="num">{{ total() | formatNumberFilter: 0 }}</span>
        <span class="price"></span>
      }
    </div>
  `,
  styleUrl: './depth-side.component.scss',
  host: { class: 'depth__side', '[class.ask]': 'isAsk()' },
})
export class DepthSideComponent {
  readonly book = input.required<DepthDisplayEntity>();
  readonly side = input.required<DepthSide>();
  readonly look = input.required<DepthLook>();
  /** Names the outermost column. */
  readonly firstTitle = input('#');

  private readonly localizationService = inject(LocalizationService);

  protected readonly isAsk = computed(() => this.side() === DepthSide.Ask);
  protected readonly lines = computed(() => depthLines(this.book().live(), this.side(), this.look()));
  protected readonly total = computed(() => {
    const { totalBidQty, totalAskQty } = this.book().live();
    return this.isAsk() ? totalAskQty : totalBidQty;
  });

  protected get texts() {
    return this.localizationService.language;
  }
}
