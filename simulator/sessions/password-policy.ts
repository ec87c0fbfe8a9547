/** What new passwords must contain, as records of the trade protocol and of the back office show it. */
export const passwordPolicy = {
  passwordMinLen: 8,
  upperCaseRequired: true,
  lowerCaseRequired: true,
  numericRequired: true,
  specialCharRequired: false,
} as const;

/** Checks a password that was sent in plain text; of a hashed one nothing can be told. */
export function meetsPolicy(password: string): boolean {
  return (
    password.length >= passwordPolicy.passwordMinLen &&
    (!passwordPolicy.upperCaseRequired || /\p{Lu}/u.test(password)) &&
    (!passwordPolicy.lowerCaseRequired || /\p{Ll}/u.test(password)) &&
    (!passwordPolicy.numericRequired || /\d/.test(password))
  );
}
