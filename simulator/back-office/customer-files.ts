import type { TradeRecord } from '../accounts/accounts';
import type { SavedPart } from '../server/environment';

export interface CustomerMessage {
  readonly time: number;
  readonly subject: string;
  readonly text: string;
}

/** A standing order to invest an amount again and again. */
export interface RecurringPayment {
  readonly id: string;
  readonly account: string;
  readonly key: string;
  readonly amount: number;
  readonly currency: string;
  readonly frequency: number;
  /** All its days are midnights in UTC. */
  readonly createdAt: number;
  /** When it was paid the last time. */
  lastAt?: number;
  nextAt: number;
}

/** What the back office keeps of a customer beside his accounts; plain data. */
export interface CustomerFile {
  /** Address, telephones and employer under the names of `customerRecord`. */
  contact: TradeRecord;
  /** Exchange to the agreement that the customer filled in last. */
  agreementForms: Record<string, TradeRecord>;
  /** When and by which ways he hears of corporate actions. */
  notificationSchedules: readonly number[];
  notificationChannels: readonly number[];
  /** What the house advertises to him after his login. */
  campaign?: string;
  /** The same for new products, with the kind of the notice. */
  productCampaign?: { readonly text: string; readonly type: number };
  /** Oldest first. */
  messages: CustomerMessage[];
  recurringPayments: RecurringPayment[];
  /** Moments of the subscription requests that still count for the daily limit. */
  subscriptionRequests: number[];
}

export class CustomerFiles implements SavedPart {
  private readonly files: Map<string, CustomerFile>;

  /** `seed` holds what is known of each customer at first. */
  constructor(seed: ReadonlyMap<string, Partial<CustomerFile>>) {
    this.files = new Map([...seed].map(([userId, file]) => [userId, { ...emptyFile(), ...structuredClone(file) }]));
  }

  get userIds(): Iterable<string> {
    return this.files.keys();
  }

  /** The file of a customer, to be read and changed in place. */
  of(userId: string): CustomerFile {
    const file = this.files.get(userId) ?? emptyFile();
    this.files.set(userId, file);
    return file;
  }

  snapshot(): unknown {
    return Object.fromEntries(this.files);
  }

  restore(data: unknown): void {
    if (typeof data !== 'object' || data === null) throw new TypeError('Customer files are a record by user');
    for (const [userId, file] of Object.entries(data as Record<string, Partial<CustomerFile>>)) {
      this.files.set(userId, { ...emptyFile(), ...structuredClone(file) });
    }
  }
}

function emptyFile(): CustomerFile {
  return {
    contact: {},
    agreementForms: {},
    notificationSchedules: [],
    notificationChannels: [],
    messages: [],
    recurringPayments: [],
    subscriptionRequests: [],
  };
}
