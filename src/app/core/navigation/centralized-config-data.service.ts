import { Injectable, inject, signal } from '@angular/core';
import { SymbolReference } from '../events/notification-payloads';
import { SessionEndService } from '../session/session-end.service';

/** Holds the stock that the popups of the frame act on, in whatever widget the user has chosen it. */
@Injectable({ providedIn: 'root' })
export class CentralizedConfigDataService {
  private readonly stock = signal<SymbolReference | null>(null);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.activeStockEntity = null;
    });
  }

  /** Null until a widget sets it: then the default symbol counts. */
  get activeStockEntity(): SymbolReference | null {
    return this.stock();
  }

  set activeStockEntity(stock: SymbolReference | null) {
    this.stock.set(stock);
  }
}
