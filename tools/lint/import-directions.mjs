import { dirname, join, relative, sep } from 'node:path';

/**
 * Layers from the ground up. A file may import from its own layer and from those below it; the feature areas,
 * which share one layer, never import each other.
 */
const LAYERS = [
  ['protocol'],
  ['src/environments'],
  ['src/app/constants', 'src/app/config'],
  ['src/app/core', 'src/auth'],
  ['src/app/stores'],
  ['src/app/widget-framework'],
  ['src/app/market-widgets', 'src/app/order-entry', 'src/app/order-book', 'src/app/watchlists', 'src/app/portfolio',
   'src/app/options', 'src/app/store', 'src/app/fixed-income', 'src/app/cash', 'src/app/research',
   'src/app/preferences'],
  ['src/app/shell'],
  ['src/app/gallery', 'src'],
]; // prettier-ignore

const FEATURE_LAYER = 6;

/** The same within the largest layers: a folder may import from its own row and from those before it. */
const ROOMS = {
  'src/app/core': [
    ['platform', 'logging', 'live', 'collections'],
    ['events', 'desktop', 'cache'],
    ['configuration', 'device', 'localization', 'entitlements'],
    ['navigation', 'formatting', 'investment-store'],
    ['connections', 'trade', 'price', 'session', 'preferences', 'dialogs'],
    ['advisory', 'partner-payment', 'theme', 'native', 'spreadsheets'],
  ],
  'src/app/stores': [['market-data'], ['trading'], ['store-lists', 'formatting']],
  'src/app/widget-framework': [
    ['icon', 'texts', 'fact', 'price-age', 'range-slider'],
    ['dom-change', 'demo-mark', 'tour', 'verification-status', 'alert-windows'],
    ['data-state', 'scrolled-row', 'password-criteria'],
    ['view-slot'],
    ['cells', 'grid', 'line-chart', 'shared-controls', 'small-screens', 'widget', 'workspace'], // know each other; no others join them
    ['component-util', 'trading-password', 'one-time-code', 'password-form', 'message-dialog', 'popup'],
    ['column-settings', 'watchlist-menu', 'news-countries', 'news-list', 'options-sheet', 'snack-bar'],
    ['order-tickets'],
    ['symbol-search-field', 'symbol-popups'],
    ['layouts', 'charts', 'symbol-header'],
    ['symbol-pages'],
    ['analysis-card'],
  ],
  'src/app/stores/trading': [
    ['money', 'response-handler'],
    ['user', 'holdings', 'rates', 'master-data', 'recurring-payments', 'trade-requests'],
    ['orders'],
    ['accounts'],
    ['portfolio', 'wealth', 'advanced-portfolio'],
    ['rules', 'trade-helper', 'tickets', 'submission'],
    ['login', 'options', 'passwords'],
  ],
};
const ALIASES = { '@protocol/': 'protocol/', '@auth/': 'src/auth/', '@env/': 'src/environments/', '@app/': 'src/app/' };

function place(path) {
  const layer = LAYERS.findIndex(folders => folders.some(folder => path === folder || path.startsWith(`${folder}/`)));
  return { layer, folder: LAYERS[layer]?.find(folder => path === folder || path.startsWith(`${folder}/`)) };
}

/** Its row among the rooms of a layer; none for a file that stands beside them. */
function rowOf(layer, path) {
  const room = path.slice(layer.length + 1).split('/')[0];
  const row = ROOMS[layer].findIndex(rooms => rooms.includes(room));
  return row < 0 ? undefined : row;
}

function pointsUpWithin(layer, file, target) {
  if (/\.spec\.ts$/.test(file) || !file.startsWith(`${layer}/`) || !target.startsWith(`${layer}/`)) return false;
  return rowOf(layer, target) > rowOf(layer, file);
}

function resolve(source, file) {
  const alias = Object.keys(ALIASES).find(prefix => source.startsWith(prefix));
  if (alias) return ALIASES[alias] + source.slice(alias.length);
  return source.startsWith('.') ? join(dirname(file), source).split(sep).join('/') : undefined;
}

function verdict(file, target) {
  if (/^(simulator|tools|e2e|bench)\//.test(file)) {
    return file.startsWith('simulator/') && target.startsWith('src/')
      ? 'The simulator shares nothing with the client but "protocol".'
      : undefined;
  }
  // Helpers of the tests stand above all layers, but every test may use them.
  if (target.startsWith('src/testing/') && /\.spec\.ts$/.test(file)) return undefined;
  const from = place(file);
  if (from.folder === 'src' && file.startsWith('src/app/')) return 'Give its folder a layer in import-directions.mjs.';
  const to = place(target);
  if (to.layer < 0) return `"${target}" is no part of the client.`;
  if (to.layer > from.layer) return `"${from.folder}" must not know "${to.folder}": imports point down.`;
  if (from.layer === FEATURE_LAYER && to.layer === FEATURE_LAYER && from.folder !== to.folder) {
    return `Feature areas don't import each other: ask for "${to.folder}" by view identifier, event or store.`;
  }
  const layer = Object.keys(ROOMS).find(folder => pointsUpWithin(folder, file, target));
  return layer && `"${target}" stands above this file in "${layer}": see the rows in import-directions.mjs.`;
}

/** Reports imports that point up the layers of the house, or across its feature areas. */
export const importDirections = {
  meta: { type: 'problem', schema: [], docs: { description: 'imports follow the directions of the folders' } },
  create(context) {
    const file = relative(context.cwd, context.filename).split(sep).join('/');
    const check = node => {
      const target = typeof node.source?.value === 'string' ? resolve(node.source.value, file) : undefined;
      const message = target && verdict(file, target);
      if (message) context.report({ node: node.source, message });
    };
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    };
  },
};
