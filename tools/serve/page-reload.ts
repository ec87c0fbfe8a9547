import { ServerResponse } from 'node:http';

const SCRIPT = `new EventSource('/development/changes').addEventListener('change', () => location.reload());`;

/** Reloads the open pages after a build. The script is a file of the site, because the policy runs no inline script. */
export class PageReload {
  readonly scriptPath = '/development/reload.js';
  readonly eventsPath = '/development/changes';
  readonly script = SCRIPT;
  private readonly pages = new Set<ServerResponse>();

  addTo(page: string): string {
    return page.replace('</head>', `<script src="${this.scriptPath}" defer></script></head>`);
  }

  /** Keeps the answer open; the page hears through it of every build. */
  attach(response: ServerResponse): void {
    response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' });
    response.write(': ready\n\n');
    this.pages.add(response);
    response.on('close', () => this.pages.delete(response));
  }

  announce(): void {
    for (const page of this.pages) page.write('event: change\ndata: built\n\n');
  }
}
