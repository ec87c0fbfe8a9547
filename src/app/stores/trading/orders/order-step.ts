/** Where an order stands on its way from the form to the brokerage. */
export type OrderStep = 'form' | 'checked' | 'disclaimer' | 'consent' | 'confirmation' | 'sending';
