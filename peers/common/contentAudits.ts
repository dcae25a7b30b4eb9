/** What stores offer to all, and what learners say, is looked at first. */
export const contentAudits = { waiting: 0, passed: 1, refused: 2 } as const
