import { SeededRandom } from '../clock/random';
import { Text } from '../market/exchange';

type Word = readonly [english: string, arabic: string];

/** "Amber Harbour" is "ميناء العنبر": the first English word stands last in Arabic. */
const materials: readonly Word[] = [
  ['Amber', 'العنبر'],
  ['Cedar', 'الأرز'],
  ['Falcon', 'الصقر'],
  ['Pearl', 'اللؤلؤ'],
  ['Silver', 'الفضة'],
  ['Copper', 'النحاس'],
  ['Willow', 'الصفصاف'],
  ['Saffron', 'الزعفران'],
  ['Marble', 'الرخام'],
  ['Coral', 'المرجان'],
  ['Jasmine', 'الياسمين'],
  ['Almond', 'اللوز'],
  ['Olive', 'الزيتون'],
  ['Crystal', 'البلور'],
  ['Velvet', 'المخمل'],
  ['Ivory', 'العاج'],
  ['Cobalt', 'الكوبالت'],
  ['Ginger', 'الزنجبيل'],
  ['Cinnamon', 'القرفة'],
  ['Maple', 'القيقب'],
  ['Granite', 'الغرانيت'],
  ['Lotus', 'اللوتس'],
  ['Juniper', 'العرعر'],
  ['Heron', 'البلشون'],
  ['Gazelle', 'الغزال'],
  ['Lynx', 'الوشق'],
  ['Dolphin', 'الدلفين'],
  ['Swallow', 'السنونو'],
  ['Lavender', 'الخزامى'],
  ['Opal', 'الأوبال'],
  ['Topaz', 'التوباز'],
  ['Ruby', 'الياقوت'],
  ['Emerald', 'الزمرد'],
  ['Moon', 'القمر'],
  ['Dawn', 'الفجر'],
  ['Thunder', 'الرعد'],
  ['Rain', 'المطر'],
  ['Snow', 'الثلج'],
  ['Wind', 'الريح'],
  ['Star', 'النجم'],
  ['Palm', 'النخيل'],
  ['Barley', 'الشعير'],
  ['Cotton', 'القطن'],
  ['Honey', 'العسل'],
  ['Quartz', 'الكوارتز'],
];

const places: readonly Word[] = [
  ['Harbour', 'ميناء'],
  ['Valley', 'وادي'],
  ['Bridge', 'جسر'],
  ['Tower', 'برج'],
  ['Garden', 'حديقة'],
  ['Hill', 'تل'],
  ['River', 'نهر'],
  ['Island', 'جزيرة'],
  ['Gate', 'بوابة'],
  ['Field', 'حقل'],
  ['Lake', 'بحيرة'],
  ['Coast', 'ساحل'],
  ['Spring', 'نبع'],
  ['Rock', 'صخرة'],
  ['Road', 'طريق'],
  ['Forest', 'غابة'],
  ['Bay', 'خليج'],
  ['Castle', 'قلعة'],
  ['Square', 'ساحة'],
  ['Peak', 'قمة'],
  ['Mill', 'طاحونة'],
  ['Lantern', 'فانوس'],
  ['Anchor', 'مرساة'],
  ['Compass', 'بوصلة'],
  ['Wheel', 'عجلة'],
  ['Crown', 'تاج'],
  ['Mirror', 'مرآة'],
  ['Arrow', 'سهم'],
  ['Feather', 'ريشة'],
  ['Shell', 'صدفة'],
  ['Ladder', 'سلم'],
  ['Sail', 'شراع'],
  ['Key', 'مفتاح'],
  ['Ring', 'حلقة'],
  ['Drum', 'طبل'],
  ['Clock', 'ساعة'],
  ['Well', 'بئر'],
  ['Path', 'درب'],
  ['Wall', 'سور'],
  ['Ship', 'سفينة'],
];

interface Business {
  /** Sector by its first-level code. */
  readonly sectorCode: string;
  readonly english: string;
  /** Before and after the Arabic name. */
  readonly arabic: Word;
}

function business(sectorCode: string, english: string, before: string, after: string): Business {
  return { sectorCode, english, arabic: [before, after] };
}

const businesses: readonly Business[] = [
  business('10', 'Energy', 'شركة', 'للطاقة'),
  business('15', 'Cement', 'شركة', 'للأسمنت'),
  business('15', 'Chemicals', 'شركة', 'للكيماويات'),
  business('20', 'Industries', 'شركة', 'للصناعات'),
  business('20', 'Logistics', 'شركة', 'للخدمات اللوجستية'),
  business('25', 'Motors', 'شركة', 'للسيارات'),
  business('25', 'Hotels', 'شركة', 'للفنادق'),
  business('30', 'Foods', 'شركة', 'للأغذية'),
  business('35', 'Pharma', 'شركة', 'للأدوية'),
  business('35', 'Medical', 'شركة', 'للمعدات الطبية'),
  business('40', 'Bank', 'بنك', ''),
  business('40', 'Insurance', 'شركة', 'للتأمين'),
  business('45', 'Software', 'شركة', 'للبرمجيات'),
  business('45', 'Semiconductors', 'شركة', 'لأشباه الموصلات'),
  business('50', 'Telecom', 'شركة', 'للاتصالات'),
  business('55', 'Power', 'شركة', 'للكهرباء'),
  business('60', 'Properties', 'شركة', 'للعقارات'),
];

export interface Company {
  readonly sectorCode: string;
  readonly shortDesc: Text;
  readonly longDesc: Text;
  /** Letters for a symbol, from which a unique one is made. */
  readonly initials: string;
}

/** Invents companies, none of them twice. */
export class CompanyNames {
  private readonly left: number[];

  constructor(private readonly random: SeededRandom) {
    this.left = Array.from({ length: materials.length * places.length }, (_, index) => index);
  }

  next(): Company {
    const pair = this.draw();
    const [material, material2] = materials[Math.floor(pair / places.length)] ?? ['', ''];
    const [place, place2] = places[pair % places.length] ?? ['', ''];
    const { sectorCode, english, arabic } = this.random.pick(businesses);
    const shortDesc = { EN: `${material} ${place}`, AR: `${place2} ${material2}` };
    return {
      sectorCode,
      shortDesc,
      longDesc: { EN: `${shortDesc.EN} ${english}`, AR: `${arabic[0]} ${shortDesc.AR} ${arabic[1]}`.trim() },
      initials: (material.slice(0, 2) + place.slice(0, 2)).toUpperCase(),
    };
  }

  private draw(): number {
    const position = this.random.integer(0, this.left.length - 1);
    const pair = this.left[position];
    const last = this.left.pop();
    if (pair === undefined || last === undefined) throw new RangeError('All names are taken');
    if (position < this.left.length) this.left[position] = last;
    return pair;
  }
}
