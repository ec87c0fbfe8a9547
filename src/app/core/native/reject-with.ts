/** Rejects with a plain value, or with none: callers of the device services take it as an answer, not as an error. */
export function rejectWith(value?: unknown): Promise<never> {
  // eslint-disable-next-line @typescript-eslint/prefer-promise-reject-errors
  return Promise.reject(value);
}
