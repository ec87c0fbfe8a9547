import { OptionType } from '@protocol/codes/options';
import { HoldingEntity } from '../holdings/holding-entity';
import { coveredContracts, exerciseValue, freeContracts } from './exercise';

const { Call, Put } = OptionType;

describe('Exercising options', () => {
  it.each([
    [Call, 105, 101.25, { shares: 200, amount: 21_000, marketAmount: 20_250, loss: 750 }],
    [Call, 97.5, 101.25, { shares: 200, amount: 19_500, marketAmount: 20_250, loss: 0 }],
    [Put, 95, 101.25, { shares: 200, amount: 19_000, marketAmount: 20_250, loss: 1250 }],
    [Put, 105, 101.25, { shares: 200, amount: 21_000, marketAmount: 20_250, loss: 0 }],
    [Call, 105, undefined, { shares: 200, amount: 21_000, marketAmount: undefined, loss: 0 }],
  ])('type %s at %s with the share at %s', (optionType, strikePrice, sharePrice, value) => {
    expect(exerciseValue(2, { optionType, strikePrice }, sharePrice, { unit: 100 })).toEqual(value);
  });

  it('takes what is free: not what waits or is on sale, and of puts what the free shares cover', () => {
    const held = (values: object) => Object.assign(new HoldingEntity(), values);
    const contracts = { qty: 5, pendingOptionExerciseContracts: 2, sellPending: 1 };
    expect([{}, { availableQtyForSell: 1 }].map(more => freeContracts(held({ ...contracts, ...more })))).toEqual([
      2, 1,
    ]);
    expect(freeContracts(held({ qty: 1, pendingOptionExerciseContracts: 1, availableQtyForSell: 0 }))).toBe(0);
    const shares = held({ qty: 400, availableQtyForSell: 250 });
    expect([100, 150].map(lotSize => coveredContracts(shares, lotSize))).toEqual([2, 1]);
  });
});
