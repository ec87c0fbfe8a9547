const LENGTH = 5;
/** Without those that look alike. */
const CHARACTERS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

export function getCaptchaCode(): string {
  const numbers = crypto.getRandomValues(new Uint8Array(LENGTH));
  return Array.from(numbers, number => CHARACTERS.charAt(number % CHARACTERS.length)).join('');
}
