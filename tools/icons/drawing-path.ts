type Attributes = Readonly<Record<string, string>>;

/** Turns an SVG of lines into the data of one path, which a template can bind without any markup. */
export function drawingPath(svg: string): string {
  const shapes = [...svg.matchAll(/<(path|circle|ellipse|rect|line|polyline|polygon)\b([^>]*?)\/?>/g)];
  return shapes.map(([, shape = '', text = '']) => shapePath(shape, attributesOf(text))).join('');
}

function attributesOf(text: string): Attributes {
  const pairs = [...text.matchAll(/([\w-]+)="([^"]*)"/g)];
  return Object.fromEntries(pairs.map(([, name = '', value = '']) => [name, value]));
}

function shapePath(shape: string, attributes: Attributes): string {
  const at = (name: string) => Number(attributes[name] ?? 0);
  switch (shape) {
    case 'path':
      return absoluteStart(attributes['d'] ?? '');
    case 'circle':
      return ellipse(at('cx'), at('cy'), at('r'), at('r'));
    case 'ellipse':
      return ellipse(at('cx'), at('cy'), at('rx'), at('ry'));
    case 'rect':
      return rectangle(at('x'), at('y'), at('width'), at('height'), at('rx') || at('ry'));
    case 'line':
      return `M${at('x1')} ${at('y1')}L${at('x2')} ${at('y2')}`;
    default:
      return `M${attributes['points'] ?? ''}${shape === 'polygon' ? 'Z' : ''}`;
  }
}

/** A path that begins with a relative move would hang on the end of the one before it. */
function absoluteStart(data: string): string {
  return data.startsWith('m') ? `M0 0${data}` : data;
}

function ellipse(x: number, y: number, rx: number, ry: number): string {
  return `M${short(x - rx)} ${y}a${rx} ${ry} 0 1 0 ${short(2 * rx)} 0a${rx} ${ry} 0 1 0 ${short(-2 * rx)} 0Z`;
}

function rectangle(x: number, y: number, width: number, height: number, radius: number): string {
  if (!radius) return `M${x} ${y}h${width}v${height}h${-width}Z`;
  const [across, down] = [short(width - 2 * radius), short(height - 2 * radius)];
  const corner = (dx: number, dy: number) => `a${radius} ${radius} 0 0 1 ${dx * radius} ${dy * radius}`;
  return `M${short(x + radius)} ${y}h${across}${corner(1, 1)}v${down}${corner(-1, 1)}h${-across}${corner(-1, -1)}v${-down}${corner(1, -1)}Z`;
}

function short(value: number): number {
  return Math.round(value * 100) / 100;
}
