import '@app/core/dialogs/dialog-render.service';
import { loadDrawings } from '@app/widget-framework/icon/icon-name';

// What is tested stands behind the login page, where windows and icons are loaded already.
await loadDrawings();
