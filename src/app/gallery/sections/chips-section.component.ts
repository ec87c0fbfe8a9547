import { Component } from '@angular/core';
import { SayPipe } from '../say.pipe';

const chip = (pair: string, en: string, ar: string) => ({ pair, en, ar });

@Component({
  selector: 'app-chips-section',
  imports: [SayPipe],
  templateUrl: './chips-section.component.html',
  styles: `
    .gallery__line {
      gap: 6px;
    }
    .scale {
      display: flex;
      align-items: center;
      gap: 2px;
      margin-inline-end: var(--sp-4);
    }
    .scale span {
      margin-inline-end: 6px;
    }
    i {
      width: 12px;
      height: 4px;
      border-radius: 1px;
    }
    i.chosen {
      height: 12px;
    }
  `,
})
export class ChipsSectionComponent {
  protected readonly rows = [
    [
      chip('st-filled', 'Filled', 'منفذ'),
      chip('st-partially-filled', 'Partially filled', 'منفذ جزئياً'),
      chip('st-pending-new', 'Queued', 'في الانتظار'),
      chip('st-accepted', 'Accepted', 'مقبول'),
      chip('st-amended', 'Amended', 'معدل'),
      chip('st-pending-cancel', 'Pending cancel', 'بانتظار الإلغاء'),
      chip('st-to-broker', 'Sent to broker', 'لدى الوسيط'),
      chip('st-pending-trigger', 'Pending trigger', 'بانتظار التفعيل'),
      chip('st-waiting', 'Waiting', 'منتظر'),
      chip('st-expired', 'Expired', 'منتهي'),
      chip('st-cancelled', 'Cancelled', 'ملغى'),
      chip('st-rejected', 'Rejected', 'مرفوض'),
      chip('st-other', 'Other', 'أخرى'),
    ],
    [
      chip('side-buy', 'Buy', 'شراء'),
      chip('side-sell', 'Sell', 'بيع'),
      chip('rq-pending', 'Pending', 'معلق'),
      chip('rq-level-one', 'Level 1 approved', 'موافقة أولى'),
      chip('rq-approved', 'Approved', 'معتمد'),
      chip('ca-not-elected', 'Not elected', 'لم يُختر'),
      chip('ca-approved', 'Elected', 'مختار'),
      chip('ca-pending', 'Election pending', 'اختيار معلق'),
    ],
  ];

  protected readonly scales = [
    { token: 'scale', en: 'Consensus', ar: 'الإجماع', steps: [1, 2, 3, 4, 5], chosen: 4 },
    { token: 'score', en: 'Score', ar: 'الدرجة', steps: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10], chosen: 7 },
  ];
}
