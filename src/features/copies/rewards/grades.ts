const grades = ['SSS', 'SS', 'S', 'A', 'B', 'C'] as const;

/** How well a fight went; 1 is the best. */
export const gradeName = (scoreLevel = 0): string => grades[scoreLevel - 1] ?? '';
