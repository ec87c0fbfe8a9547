import type { Text } from '../market/exchange';
import type { Instrument } from '../market/instrument';
import { rounded } from '../market/rounded';
import { amountOf, major, type Minor } from './money';

/** What an order costs beside its value, in the settlement currency. */
export interface Fees {
  readonly commission: Minor;
  readonly vat: Minor;
  readonly stampDuty: Minor;
  readonly regulatoryFees: Minor;
}

interface FeeSchedule {
  readonly commissionRate: number;
  /** In the major currency. */
  readonly minimumCommission: number;
  /** On the commission. */
  readonly vatRate?: number;
  readonly stampDutyRate?: number;
  /** On sales only. */
  readonly regulatoryRate?: number;
}

const US: FeeSchedule = { commissionRate: 0.0015, minimumCommission: 1, regulatoryRate: 0.0000278 };
const STANDARD: FeeSchedule = { commissionRate: 0.0015, minimumCommission: 1 };

const FREE: FeeSchedule = { commissionRate: 0, minimumCommission: 0 };

const SCHEDULES: Readonly<Record<string, FeeSchedule>> = {
  GLF: { commissionRate: 0.0015, minimumCommission: 0.5 },
  SND: { commissionRate: 0.0015, minimumCommission: 5, vatRate: 0.15 },
  NSDQ: US,
  NYSE: US,
  AMEX: US,
  USON: US,
  BOND: { commissionRate: 0.0015, minimumCommission: 10, stampDutyRate: 0.0005 },
  CFSFUNDS: { commissionRate: 0.005, minimumCommission: 0 },
  STCFD: { commissionRate: 0.0002, minimumCommission: 0 },
  ROVO: FREE,
  UST: FREE,
  STFX: { commissionRate: 0.00002, minimumCommission: 0 },
};

export const NO_FEES: Fees = { commission: 0, vat: 0, stampDuty: 0, regulatoryFees: 0 };

/** The fees of a whole order of that value: what the ticket is told and what is booked come from here. */
export function feesOf(instrument: Instrument, isSale: boolean, value: Minor): Fees {
  if (value <= 0) return NO_FEES;
  const currency = instrument.settlementCurrency;
  const schedule = SCHEDULES[instrument.exchangeCode] ?? STANDARD;
  const share = (rate = 0): Minor => amountOf(currency, [major(value, currency), rate]);
  const commission = Math.max(share(schedule.commissionRate), amountOf(currency, [schedule.minimumCommission]));
  return {
    commission,
    vat: amountOf(currency, [major(commission, currency), schedule.vatRate ?? 0]),
    stampDuty: share(schedule.stampDutyRate),
    regulatoryFees: isSale ? share(schedule.regulatoryRate) : 0,
  };
}

/** What the house takes of an order, as the page of a product says it. */
export function commissionText({ exchangeCode, settlementCurrency }: Instrument): Text {
  const { commissionRate, minimumCommission } = SCHEDULES[exchangeCode] ?? STANDARD;
  const rate = `${rounded(commissionRate * 100, 3)}%`;
  if (!minimumCommission) return { EN: rate, AR: rate };
  const least = `${minimumCommission} ${settlementCurrency}`;
  return { EN: `${rate}, at least ${least}`, AR: `${rate}، ولا تقل عن ${least}` };
}

export function totalFees(fees: Fees): Minor {
  return fees.commission + fees.vat + fees.stampDuty + fees.regulatoryFees;
}

export function addFees(left: Fees, right: Fees, sign: 1 | -1 = 1): Fees {
  return {
    commission: left.commission + sign * right.commission,
    vat: left.vat + sign * right.vat,
    stampDuty: left.stampDuty + sign * right.stampDuty,
    regulatoryFees: left.regulatoryFees + sign * right.regulatoryFees,
  };
}

/**
 * What customers read as the commission, before a trade as well as after it. Tickets have no line for what the
 * authorities take of a sale, so it is part of it.
 */
export function toldCommission({ commission, regulatoryFees }: Fees): Minor {
  return commission + regulatoryFees;
}

/** The fees under their names on the wire, in the major currency. */
export function feeFields(fees: Fees, currency: string): Record<'commission' | 'stampDuty' | 'vat', number> {
  return {
    commission: major(toldCommission(fees), currency),
    vat: major(fees.vat, currency),
    stampDuty: major(fees.stampDuty, currency),
  };
}
