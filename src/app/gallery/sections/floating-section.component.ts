import { Component, TemplateRef, inject, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialog, MatDialogModule } from '@angular/material/dialog';
import { MatMenuModule } from '@angular/material/menu';
import { MatSnackBar } from '@angular/material/snack-bar';
import { MatTooltip } from '@angular/material/tooltip';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-floating-section',
  imports: [IconComponent, MatButton, MatDialogModule, MatMenuModule, MatTooltip, SayPipe],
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
  private readonly dialog = inject(MatDialog);
  private readonly snackBar = inject(MatSnackBar);
  private readonly question = viewChild.required<TemplateRef<unknown>>('question');
  private readonly message = viewChild.required<TemplateRef<unknown>>('message');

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

  protected openDialog(): void {
    this.dialog.open(this.question(), { width: '440px' });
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
