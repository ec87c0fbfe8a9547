/** Names below columns: slanted, so each column has its own, as long as they are few. */
export const nameLabels = { rotate: 35, width: 64, overflow: 'truncate', hideOverlap: true } as const;
