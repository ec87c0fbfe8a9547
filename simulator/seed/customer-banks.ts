export interface CustomerBank {
  readonly bankName: string;
  readonly bankCode: string;
  readonly bankAccount: readonly { readonly bankAccNum: string; readonly currency: string }[];
}

/** Has no dollar account at one of her banks. */
const HUDA = '700125';

/** The banks at which a customer has accounts; the numbers are his alone. */
export function customerBanks(userId: string): readonly CustomerBank[] {
  return [
    bank(userId, 'Bank of the Bay', 'BOB', ['KWD', 'USD']),
    bank(userId, 'Dune Savings Bank', 'DSB', userId === HUDA ? ['KWD'] : ['KWD', 'USD']),
  ];
}

function bank(userId: string, bankName: string, bankCode: string, currencies: readonly string[]): CustomerBank {
  const bankAccount = currencies.map((currency, index) => ({
    bankAccNum: `KW30${bankCode}X${userId.padStart(14, '0')}100${index + 1}`,
    currency,
  }));
  return { bankName, bankCode, bankAccount };
}
