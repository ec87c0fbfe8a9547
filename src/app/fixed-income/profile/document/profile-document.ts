import { drawPicture, drawText, fitInto } from './page-pictures';

export interface DocumentFrame {
  readonly title: string;
  readonly footer: string;
  /** Addresses of pictures. */
  readonly logo: string;
  readonly groupLogo: string;
}

const TITLE_GROUND = 'rgb(244, 245, 247)';
const QUALITY = 0.8;
/** Pixels on paper for each on the screen. */
const SCALE = 3;

/** Places on an A4 page, in centimetres. */
const places = {
  logo: { x: 8, y: 1, width: 4, height: 1.8 },
  title: { x: 1, y: 3, width: 19, height: 1 },
  content: { x: 1, y: 4.5, width: 19, height: 23.5 },
  footer: { x: 1, y: 28.6, width: 2.2, height: 0.6 },
  groupLogo: { x: 3.2, y: 28.6, width: 1.2, height: 0.6 },
} as const;
type Place = (typeof places)[keyof typeof places];

/** One page with what the element shows, whole and in its proportions. The libraries for it come with the first one. */
export async function makeProfileDocument(screen: HTMLElement, frame: DocumentFrame): Promise<Blob> {
  const { html2canvas, jsPDF } = await import('./document-libraries');
  const content = await html2canvas(screen, {
    backgroundColor: 'white',
    logging: false,
    onclone: (_document, copy) => (copy.style.zoom = '1'), // small screens show it smaller than it is
    scale: SCALE,
    useCORS: true,
  });
  const page = new jsPDF({ unit: 'cm', format: 'a4' });
  const add = (picture: HTMLCanvasElement, { x, y, ...room }: Place) => {
    const { width, height } = fitInto(picture, room);
    const start = x + (room.width - width) / 2;
    page.addImage(picture.toDataURL('image/jpeg', QUALITY), 'JPEG', start, y, width, height);
  };
  add(await drawPicture(frame.logo, places.logo), places.logo);
  add(drawText({ ...places.title, text: frame.title, letters: 0.4, ground: TITLE_GROUND }), places.title);
  add(content, places.content);
  add(drawText({ ...places.footer, text: frame.footer, letters: 0.28, ground: 'white' }), places.footer);
  add(await drawPicture(frame.groupLogo, places.groupLogo), places.groupLogo);
  return page.output('blob');
}
