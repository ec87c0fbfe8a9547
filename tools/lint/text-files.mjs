import { parsers as babel } from 'prettier/plugins/babel';

const ENTRY = /^\s*("[^"]+"): ("(?:[^"\\]|\\.)*"),?\s*$/;

/** Sorts each run of lines with a text, drops exact repetitions and refuses a key that stands there with two texts. */
function sortTexts(content) {
  const lines = [];
  let texts = new Map();
  const close = () => {
    lines.push(
      [...texts.keys()]
        .sort()
        .map(key => `${key}: ${texts.get(key)}`)
        .join(',\n'),
    );
    texts = new Map();
  };
  for (const line of content.split('\n')) {
    const [, key, text] = ENTRY.exec(line) ?? [];
    if (!key) {
      close();
      lines.push(line);
    } else if (texts.has(key) && texts.get(key) !== text) {
      throw new SyntaxError(`${key} stands twice: ${texts.get(key)} and ${text}`);
    } else {
      texts.set(key, text);
    }
  }
  close();
  return lines.join('\n');
}

const isTextFile = path => /[\\/]assets[\\/]localization[\\/][^\\/]+\.json$/.test(path ?? '');

/** Lays out translation files, also as a merge that kept both sides' lines leaves them. */
export const parsers = {
  json: {
    ...babel.json,
    preprocess: (content, { filepath }) => (isTextFile(filepath) ? sortTexts(content) : content),
  },
};
