import { DialogMessage } from '@app/core/dialogs/dialog-message';

interface SampleMessage {
  /** Also the id of the button that opens it. */
  readonly kind: 'question' | 'choice' | 'notes' | 'wait';
  readonly en: DialogMessage;
  readonly ar: DialogMessage;
  /** The user has to answer. */
  readonly disableClose?: boolean;
}

/** Every form that a message takes. */
export const sampleMessages: readonly SampleMessage[] = [
  {
    kind: 'question',
    en: {
      title: 'Change the language',
      content: 'You will be logged out so that the new language takes effect. Do you want to go on?',
      btnLabel1: 'OK',
      btnLabel2: 'Cancel',
    },
    ar: {
      title: 'تغيير اللغة',
      content: 'ستخرج من النظام لتطبيق اللغة الجديدة. هل تريد المتابعة؟',
      btnLabel1: 'متابعة',
      btnLabel2: 'إلغاء',
    },
  },
  {
    kind: 'choice',
    disableClose: true,
    en: {
      title: 'Exchange agreement',
      content: 'You have signed the agreement of this exchange already.',
      btnLabel1: 'View',
      btnLabel2: 'Close',
      btnLabel3: 'Download',
    },
    ar: {
      title: 'اتفاقية السوق',
      content: 'لقد وقّعت اتفاقية هذا السوق من قبل.',
      btnLabel1: 'عرض',
      btnLabel2: 'إغلاق',
      btnLabel3: 'تنزيل',
    },
  },
  {
    kind: 'notes',
    en: {
      title: 'What is new',
      content: '<ul><li>Bonds in the investment store</li><li>Bracket orders for futures</li></ul>',
      loadContentFromHtml: true,
      btnLabel1: 'OK',
    },
    ar: {
      title: 'ما الجديد',
      content: '<ul><li>السندات في متجر الاستثمار</li><li>أوامر القوس للعقود المستقبلية</li></ul>',
      loadContentFromHtml: true,
      btnLabel1: 'موافق',
    },
  },
  {
    kind: 'wait',
    disableClose: true,
    en: { title: 'New version', content: 'The new version is being loaded.' },
    ar: { title: 'إصدار جديد', content: 'يجري تحميل الإصدار الجديد.' },
  },
];
