import { Directionality } from '@angular/cdk/bidi';
import { Component, TemplateRef, inject, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatMenuModule } from '@angular/material/menu';
import { MatSnackBar } from '@angular/material/snack-bar';
import { MatTooltip } from '@angular/material/tooltip';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { OVERLAYS } from '@app/core/dialogs/overlays';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { sampleMessages } from '../sample-messages';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-floating-section',
  imports: [FactComponent, IconButtonComponent, IconComponent, MatButton, MatMenuModule, MatTooltip, SayPipe],
  templateUrl: './floating-section.component.html',
  styles: `
    .stage {
      display: flex;
      align-items: flex-start;
      gap: var(--sp-4);
      margin-top: var(--sp-3);
      padding: var(--sp-4);
      border-radius: var(--r-2);
      background: var(--surface-0);
    }
    .messages {
      display: grid;
      flex: 1;
      gap: var(--sp-2);
    }
  `,
})
export class FloatingSectionComponent {
  private readonly directionality = inject(Directionality);
  private readonly dialog = inject(DialogRenderService);
  private readonly snackBar = inject(OVERLAYS).get(MatSnackBar);
  private readonly message = viewChild.required<TemplateRef<unknown>>('message');

  protected readonly dialogs = sampleMessages;
  protected readonly messages = [
    {
      kind: 'snack-success',
      icon: 'circle-check',
      en: 'Buy order 480217 was sent.',
      ar: 'أُرسل أمر الشراء رقم 480217.',
    },
    {
      kind: 'snack-fail',
      icon: 'circle-x',
      en: 'The quantity is more than you can sell.',
      ar: 'الكمية أكبر من المتاح للبيع.',
    },
    {
      kind: 'snack-warning',
      icon: 'triangle-alert',
      en: 'The market closes in 10 minutes.',
      ar: 'يغلق السوق بعد 10 دقائق.',
    },
    {
      kind: 'snack-info',
      icon: 'uni-info',
      en: 'The symbol was added to the watchlist.',
      ar: 'أضيف الرمز إلى قائمة المتابعة.',
    },
  ];

  protected openDialog({ en, ar, disableClose }: (typeof sampleMessages)[number]): void {
    const message = this.directionality.valueSignal() === 'rtl' ? ar : en;
    this.dialog.open('dialogBox', message, 'message', { mustAnswer: disableClose });
  }

  protected showMessage(): void {
    this.snackBar.openFromTemplate(this.message(), {
      verticalPosition: 'top',
      panelClass: 'snack-success',
      data: this.messages[0],
      duration: 5000,
    });
  }
}
