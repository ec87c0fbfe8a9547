import type { TradeRecord } from '../../accounts/accounts';

const accountsOf = (prefix: string): readonly TradeRecord[] => [
  { bankAccNum: `${prefix}0000000000001001`, currency: 'KWD' },
  { bankAccNum: `${prefix}0000000000001002`, currency: 'USD' },
];

/** Where customers pay in, and the lists that forms about money and addresses offer. */
export const banks: TradeRecord = {
  destinationBankList: [
    { bankName: 'Velta Client Money', bankCode: 'VCM', bankAccountList: accountsOf('KW10VCMX') },
    { bankName: 'Bank of the Bay', bankCode: 'BOB', bankAccountList: accountsOf('KW20BOBX') },
  ],
  withdrawTypeList: [
    { code: '1', description: 'Usual payment' },
    { code: '2', description: 'Payment on the same day' },
  ],
  countryList: [
    { code: 'KW', description: 'Kuwait' },
    { code: 'SA', description: 'Saudi Arabia' },
    { code: 'AE', description: 'United Arab Emirates' },
    { code: 'EG', description: 'Egypt' },
    { code: 'GB', description: 'United Kingdom' },
    { code: 'US', description: 'United States' },
  ],
  bookKeeperList: [
    { code: '1', description: 'Central depository' },
    { code: '2', description: 'House custody' },
  ],
  digitalAgreementExchangeList: ['NSDQ', 'NYSE', 'AMEX'],
};
