/** Foreign origins whose scripts the institution has configured. The page refuses the scripts of all others. */
export const configuredScriptOrigins = new Set<string>();
