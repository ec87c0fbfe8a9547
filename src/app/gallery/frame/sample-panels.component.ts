import { Component } from '@angular/core';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SayPipe } from '../say.pipe';

/** A market as the header shows it. */
@Component({
  selector: 'app-sample-market',
  imports: [IconComponent, SayPipe],
  template: `
    <div class="market__exchange">
      <span
        ><i class="dot dot--open"></i>{{ 'Kadria Exchange' | say: 'سوق كادريا' }}
        <app-icon name="chevron-down icon--small muted"
      /></span>
      <span>{{ 'Open' | say: 'مفتوح' }} · <span class="num">12:41:07</span> · {{ '14 Oct' | say: '14 أكتوبر' }}</span>
    </div>
    <dl class="two">
      <dt>{{ 'Turnover' | say: 'القيمة' }}</dt>
      <dd class="num">4,812.6 M</dd>
    </dl>
    <dl class="two from-1300">
      <dt>{{ 'Volume' | say: 'الكمية' }}</dt>
      <dd class="num">318.4 M</dd>
    </dl>
    <dl class="two from-1400">
      <dt>{{ 'Trades' | say: 'الصفقات' }}</dt>
      <dd class="num">402,118</dd>
    </dl>
    <div class="index">
      <span>{{ 'Kadria 50' | say: 'كادريا 50' }}</span><b class="num">8,214.60</b
      ><span class="num green-text">+42.18 0.52%</span>
    </div>
    <div class="index from-1400">
      <span>{{ 'Energy' | say: 'الطاقة' }}</span><b class="num">3,051.22</b
      ><span class="num red-text">−11.40 0.37%</span>
    </div>
  `,
  styles: ':host { display: contents; }',
})
export class SampleMarketComponent {}

/** The accounts of a user as the header shows them. */
@Component({
  selector: 'app-sample-account',
  imports: [SayPipe],
  template: `
    <div class="worth">
      <div class="two">
        <span>{{ 'Account net worth (equity)' | say: 'صافي قيمة الحساب (أسهم)' }}</span>
        <span><b class="num strong">1,284,930.55</b> <span class="muted">SAR</span></span>
      </div>
      <div class="split-bar"><i style="width: 34%"></i><i style="width: 66%"></i></div>
    </div>
  `,
  styles: ':host { display: contents; }',
})
export class SampleAccountComponent {}
