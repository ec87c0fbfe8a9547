/*
 * Holds the English and Arabic wording from which the news archive makes its articles and
 * announcements. One template is picked at random for each item, and fill then replaces the marker
 * with the short name of the chosen company. The summary serves twice, once as it stands and once,
 * escaped and wrapped in a paragraph, as the body.
 */
import type { Text } from '../market/exchange';

export interface NewsTemplate {
  /**
   * Copied unchanged into the article. Several templates may share a code, as four of the eight
   * news templates do with COMP.
   */
  readonly category: string;
  /** "|NAME|" stands for the company. */
  readonly title: Text;
  /**
   * Plain text only: markup written here would be escaped in the body and show up as characters.
   * The marker would be replaced here too, though no summary uses it.
   */
  readonly summary: Text;
}

/**
 * Any template can meet any company drawn, so the wording has to fit them all. Use the marker at
 * most once in each language, since fill replaces only its first occurrence: "Heavy trading in
 * |NAME|" becomes "Heavy trading in Acme" for a company named Acme.
 */
export const newsTemplates: readonly NewsTemplate[] = [
  {
    category: 'COMP',
    title: { EN: '|NAME| reports higher quarterly profit', AR: '|NAME| تعلن ارتفاع أرباحها الفصلية' },
    summary: {
      EN: 'Profit rose on higher revenue and lower costs.',
      AR: 'ارتفع الربح بفضل زيادة الإيرادات وانخفاض التكاليف.',
    },
  },
  {
    category: 'COMP',
    title: { EN: '|NAME| warns of a slower second half', AR: '|NAME| تحذر من تباطؤ النصف الثاني' },
    summary: {
      EN: 'Management expects customers to order later than last year.',
      AR: 'تتوقع الإدارة أن يؤجل العملاء طلباتهم مقارنة بالعام الماضي.',
    },
  },
  {
    category: 'COMP',
    title: { EN: '|NAME| opens a new plant', AR: '|NAME| تفتتح مصنعًا جديدًا' },
    summary: {
      EN: 'The plant adds a tenth to the capacity of the group.',
      AR: 'يضيف المصنع عُشر الطاقة الإنتاجية للمجموعة.',
    },
  },
  {
    category: 'COMP',
    title: { EN: '|NAME| names a new head of finance', AR: '|NAME| تعين رئيسًا جديدًا للشؤون المالية' },
    summary: { EN: 'The change takes effect next month.', AR: 'يسري التغيير اعتبارًا من الشهر القادم.' },
  },
  {
    category: 'MKT',
    title: { EN: '|NAME| leads the market higher', AR: '|NAME| تقود السوق إلى الارتفاع' },
    summary: {
      EN: 'Buyers returned after three quiet sessions.',
      AR: 'عاد المشترون بعد ثلاث جلسات هادئة.',
    },
  },
  {
    category: 'MKT',
    title: { EN: 'Heavy trading in |NAME|', AR: 'تداولات كثيفة على سهم |NAME|' },
    summary: {
      EN: 'Volume was several times the usual figure.',
      AR: 'بلغت الكمية أضعاف المعدل المعتاد.',
    },
  },
  {
    category: 'ECO',
    title: { EN: 'Lower interest rates help |NAME| and its sector', AR: 'انخفاض الفائدة يدعم |NAME| وقطاعها' },
    summary: {
      EN: 'Financing becomes cheaper for companies that invest.',
      AR: 'يصبح التمويل أقل كلفة للشركات المستثمرة.',
    },
  },
  {
    category: 'COMM',
    title: { EN: 'Dearer raw materials weigh on |NAME|', AR: 'ارتفاع أسعار المواد الخام يضغط على |NAME|' },
    summary: {
      EN: 'The company passes on part of the cost to its customers.',
      AR: 'تنقل الشركة جزءًا من التكلفة إلى عملائها.',
    },
  },
];

/**
 * These carry no category because an Article has none; createAnnouncements takes over just the
 * title, summary and body that fill returns.
 */
export const announcementTemplates: readonly Omit<NewsTemplate, 'category'>[] = [
  {
    title: { EN: '|NAME|: board recommends a dividend', AR: '|NAME|: مجلس الإدارة يوصي بتوزيع أرباح' },
    summary: {
      EN: 'The board recommends a cash dividend, subject to the approval of the general meeting.',
      AR: 'يوصي مجلس الإدارة بتوزيع أرباح نقدية بعد موافقة الجمعية العامة.',
    },
  },
  {
    title: { EN: '|NAME|: date of the general meeting', AR: '|NAME|: موعد الجمعية العامة' },
    summary: {
      EN: 'Shareholders are invited to the annual general meeting.',
      AR: 'يدعى المساهمون إلى حضور الجمعية العامة السنوية.',
    },
  },
  {
    title: { EN: '|NAME|: results of the quarter', AR: '|NAME|: نتائج الربع' },
    summary: {
      EN: 'The financial statements of the quarter have been approved.',
      AR: 'تم اعتماد البيانات المالية للربع.',
    },
  },
  {
    title: { EN: '|NAME|: new contract signed', AR: '|NAME|: توقيع عقد جديد' },
    summary: {
      EN: 'The financial effect will show from the next quarter on.',
      AR: 'سيظهر الأثر المالي اعتبارًا من الربع القادم.',
    },
  },
];
