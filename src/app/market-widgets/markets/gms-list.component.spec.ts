/*
 * Checks which rows, regions and sorting the market list offers, once as the plain list and once
 * as the highlights of an institution. Both cases share the same loaded segments and stored
 * sorting and differ only in the input that receives the indices view. The signals are read
 * straight from the instance, without rendering the template.
 */
import { TestBed } from '@angular/core/testing';
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { GmsListComponent } from './gms-list.component';
import { GmsView } from './gms-view';

const { Asia, Indices, US } = MarketOverviewTab;
const world = (subCategory: number, symbolCode: string) => ({
  category: Indices,
  subCategory,
  exchangeCode: 'IDX',
  symbolCode,
  gmsDisplayCode: symbolCode,
  classification: 1,
});

describe('GmsListComponent', () => {
  beforeEach(() => {
    const stage = new WidgetStage(GmsListComponent);
    UserState.getInstance().exchangeList = ['IDX'];
    // BROAD is loaded first but expected last: the groups are keyed by region number, and
    // JavaScript lists integer keys in ascending order. The three regions expected are "all", Asia
    // and the US.
    stage.price.loadSegments({
      GMSX: [world(US, 'BROAD'), world(Asia, 'EAST')],
      ID: [{ exchangeCode: 'GLF', symbolCode: 'GALL', constituentsExchange: 'GLF', isMainIndex: '1' }],
    });
    // This sorting is stored for both cases, so the undefined sort of the second shows that the
    // highlights ignore it.
    const sorting = { [GmsView.IndicesView]: { sortColumnID: 'last', sortOrder: 'desc' } };
    TestBed.inject(PreferenceService).setStringPrefArray(Preferences.gmsSorting, sorting);
  });

  it.each([
    { input: 'gmsListType', rows: ['EAST', 'BROAD'], regions: 3, sort: { colId: 'last', sort: 'desc' } },
    { input: 'qvdGmsViewType', rows: ['GALL'], regions: 1, sort: undefined },
  ])('shows the indices of the world, or those of the institution ($input)', ({ input, ...expected }) => {
    const { componentInstance, componentRef } = TestBed.createComponent(GmsListComponent);
    componentRef.setInput(input, GmsView.IndicesView);
    const { regionList, rows, sort } = componentInstance as unknown as Shown;
    const shown = { rows: rows().map(({ symbolCode }) => symbolCode), regions: regionList().length, sort: sort() };
    expect(shown).toEqual(expected);
  });
});

/**
 * Names the protected members that the test reads, which is why the instance is cast by way of
 * unknown.
 */
interface Shown {
  regionList(): readonly unknown[];
  rows(): readonly { readonly symbolCode: string }[];
  sort(): unknown;
}
