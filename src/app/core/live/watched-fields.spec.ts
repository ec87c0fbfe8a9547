/*
 * Runs watchFields on a small entity: a computed value follows writes made through Object.assign,
 * and a copy made from an entity keeps values of its own.
 */
import { computed } from '@angular/core';
import { LiveEntity } from './live-entity';
import { watchFields } from './watched-fields';

class Order extends LiveEntity {
  declare price: number;
  declare quantity: number;

  constructor(values?: object) {
    super();
    watchFields(this, { price: 0, quantity: 1 });
    // Comes after watchFields, so that the values go through its setters; assigned earlier, they
    // would be replaced by the defaults.
    Object.assign(this, values);
  }
}

describe('watchFields', () => {
  it('lets everyone who has read a field follow what is written to it from anywhere', () => {
    const order = new Order({ price: 2 });
    const value = computed(() => order.price * order.quantity);
    expect(value()).toBe(2);
    Object.assign(order, { price: 5, quantity: 3 });
    expect(value()).toBe(15);
  });

  it('copies like a plain object, and keeps copies apart', () => {
    const order = new Order({ price: 2 });
    const copy = new Order(order);
    copy.price = 9;
    expect([order.price, { ...order }, Object.keys(copy)]).toEqual([
      2,
      { price: 2, quantity: 1 },
      ['price', 'quantity'],
    ]);
  });
});
