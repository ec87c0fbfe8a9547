/** Paths below the address of the back office, spelt as it spells them. */
export const backOfficePaths = {
  clientAddress: 'ipcheck',
  versionCheck: 'checkVerison',
  passwordRules: 'loadPwdComplexity',
} as const;

/** Reads "institution|version" pairs, joined by commas, into a map. */
export function readInstitutionVersions(text: string): ReadonlyMap<string, string> {
  const versions = new Map<string, string>();
  for (const entry of text.split(',')) {
    const [institution, version] = entry.split('|');
    if (institution && version) versions.set(institution.trim(), version.trim());
  }
  return versions;
}
