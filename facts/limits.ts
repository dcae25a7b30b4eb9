/** How much the servers take. The page says so before it asks, and the demo studio refuses more. */
export const limits = {
  exportedCards: 2000,
  exportedProducts: 2000,
  pinnedTasks: 3,
  relatedPackages: 8,
  /** Of each type, at a stage that is on. */
  evaluationTags: 6,
  /** One at a time, in yuan. */
  withdrawal: { least: 2, most: 20_000 },
} as const
