/** With this parameter the partner's page sends the customer back who has linked his accounts there. */
export const setupSessionQuery = 'pravoSetupSession';

/** Endpoints of the partner's payment service; each follows the configured address directly. */
export type PartnerPaymentEndpoint =
  'setupSession' | 'getSetupSession' | 'disbursement' | 'collection' | 'getDisbursement' | 'getCollection';

/** Members of each request in the order in which the partner expects them. */
export const partnerPaymentFields: Readonly<Record<PartnerPaymentEndpoint, readonly string[]>> = {
  setupSession: ['customer_number', 'customization', 'connecting_env'],
  getSetupSession: ['id', 'customer_number', 'customization', 'connecting_env'],
  disbursement: ['amount', 'customer_id', 'customer_number', 'customization', 'reference_number', 'connecting_env'],
  collection: ['amount', 'customer_id', 'customer_number', 'customization', 'reference_number', 'connecting_env'],
  getDisbursement: ['id', 'customization', 'customer_number', 'security_account_number', 'connecting_env'],
  getCollection: ['id', 'customization', 'customer_number', 'security_account_number', 'connecting_env'],
};

/** State of a payment on the partner's and on the brokerage's side; compared without case. */
export enum PaymentStatus {
  CREATED = 'created',
  PROCESSING = 'processing',
  SUCCEEDED = 'succeeded',
  FAILED = 'failed',
  PENDING = 'pending',
  EXPIRED = 'expired',
}

/** Writes the named members that have a value, in the partner's order. */
export function writePartnerPaymentRequest(
  endpoint: PartnerPaymentEndpoint,
  values: Readonly<Record<string, string | number | undefined>>,
): string {
  return JSON.stringify(Object.fromEntries(partnerPaymentFields[endpoint].map(name => [name, values[name]])));
}
