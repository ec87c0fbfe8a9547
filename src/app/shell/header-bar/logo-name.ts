export interface LogoOccasion {
  readonly baseTheme: string;
  readonly language: string;
  readonly isWorkstation: boolean;
  /** The build brings a logo of its own for the frame. */
  readonly hasOwnNavLogo: boolean;
  readonly isSpecialCustomer: boolean;
  /** False for the form without words. */
  readonly isInLanguage?: boolean;
}

/** Name of the logo's picture, without folder and ending. */
export function logoName(occasion: LogoOccasion): string {
  const { isWorkstation, hasOwnNavLogo, isSpecialCustomer, isInLanguage = true } = occasion;
  const theme = occasion.baseTheme.toLowerCase();
  const language = occasion.language.toLowerCase();
  if (!isWorkstation) return isSpecialCustomer ? `kvr-logo-${theme}` : `main-logo-${theme}-${language}`;
  const name = `${hasOwnNavLogo ? 'client-nav-logo' : 'client-logo'}-${theme}`;
  return isInLanguage && language !== 'en' ? `${name}-${language}` : name;
}
