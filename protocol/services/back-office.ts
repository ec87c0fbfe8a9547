/** Paths below the address of the back office, spelt as it spells them. */
export const backOfficePaths = {
  clientAddress: 'ipcheck',
  versionCheck: 'checkVerison',
  passwordRules: 'loadPwdComplexity',
} as const;
