/*
 * Starts the page that the address names, with the feed and the comma-separated symbols given
 * beside it.
 */
import '../../src/trusted-types-policy';
import { PAGES } from './pages';

const query = new URLSearchParams(location.search);
const load = PAGES[query.get('page') ?? ''];
if (!load) throw new Error('The address names no page to measure.');
const start = await load();
// Without symbols this passes one empty key, not an empty list, because splitting an empty text
// yields [''].
await start(document.body, query.get('feed') ?? '', (query.get('symbols') ?? '').split(','));
