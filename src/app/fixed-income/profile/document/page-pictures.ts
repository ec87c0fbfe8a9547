/** So sharp is what is drawn here, on paper. */
const PIXELS_PER_CM = 100;

/** Of a place on paper, in centimetres. */
interface PictureSize {
  readonly width: number;
  readonly height: number;
}

export interface PictureText extends PictureSize {
  readonly text: string;
  /** Height of the letters in centimetres. */
  readonly letters: number;
  readonly ground: string;
}

/** A line of text in the font of the page, which documents don't have: theirs knows no Arabic letters. */
export function drawText({ text, letters, ground, ...size }: PictureText): HTMLCanvasElement {
  const { canvas, context } = blankPicture(size, ground);
  const { direction, fontFamily } = getComputedStyle(document.body);
  const edge = letters / 2;
  context.direction = direction === 'rtl' ? 'rtl' : 'ltr';
  context.font = `500 ${letters * PIXELS_PER_CM}px ${fontFamily}`;
  context.fillStyle = 'black';
  context.textBaseline = 'middle';
  context.fillText(text, (direction === 'rtl' ? size.width - edge : edge) * PIXELS_PER_CM, canvas.height / 2);
  return canvas;
}

/** A drawing of ours, in its proportions in the middle of its place. */
export async function drawPicture(address: string, size: PictureSize): Promise<HTMLCanvasElement> {
  const image = new Image();
  image.src = address;
  await image.decode();
  const { canvas, context } = blankPicture(size, 'white');
  const { width, height } = fitInto({ width: image.naturalWidth, height: image.naturalHeight }, canvas);
  context.drawImage(image, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
  return canvas;
}

/** As large as there is room, in its proportions. */
export function fitInto(content: PictureSize, room: PictureSize): PictureSize {
  const scale = Math.min(room.width / content.width, room.height / content.height);
  return { width: content.width * scale, height: content.height * scale };
}

function blankPicture({ width, height }: PictureSize, ground: string) {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: width * PIXELS_PER_CM, height: height * PIXELS_PER_CM });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser draws no pictures');
  context.fillStyle = ground;
  context.fillRect(0, 0, canvas.width, canvas.height);
  return { canvas, context };
}
