/** What stores offer to all, and what learners say, is looked at first. */
export const contentAudits = { waiting: 0, passed: 1, refused: 2 } as const

/** `status` of articles and films that customers find once they are published. */
export const publishStates = { draft: '0', published: '1', takenDown: '2' } as const

/** Labels of the operator, of the store, and those that staff keep for themselves. */
export const labelTypes = { public: 0, store: 1, personal: 2 } as const
/** What a category of materials holds. */
export const categoryTypes = { article: '1', poster: '2', video: '3', imageText: '4' } as const
