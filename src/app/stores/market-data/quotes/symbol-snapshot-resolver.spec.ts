import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PriceService } from '@app/core/price/price.service';
import { SymbolSnapshotResolver } from './symbol-snapshot-resolver';

it('keeps the prices of the current symbol coming until the route is left', () => {
  const sent: string[] = [];
  const priceService = {
    sendToPrice: (subscribe: boolean, _: unknown, { exgSyms }: { exgSyms: string[][] }) =>
      sent.push(`${subscribe ? '+' : '-'}${exgSyms.join()}`),
  };
  TestBed.configureTestingModule({
    providers: [SymbolSnapshotResolver, { provide: PriceService, useValue: priceService }],
  });
  const resolver = TestBed.inject(SymbolSnapshotResolver);
  const userState = UserState.getInstance();
  const open = (symbolCode: string) => {
    userState.defaultSymbol = { exchangeCode: 'NSDQ', symbolCode };
    TestBed.inject(NotificationService).notify(NotificationTypes.SymbolChange);
  };

  resolver.resolve();
  open('ACME');
  open('ACME');
  open('BOLT');
  expect(resolver.canDeactivate()).toBe(true);
  open('ACME');
  userState.defaultSymbol = null;
  expect(sent).toEqual(['+NSDQ,ACME', '-NSDQ,ACME', '+NSDQ,BOLT', '-NSDQ,BOLT']);
});
