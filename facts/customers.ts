/** Who works on a customer: whoever sorts out the enquiries, whoever invites, whoever sells in the store. */
export const customerStages = { purify: 1, invite: 2, store: 3 } as const
/** Whether an enquiry is worth something. */
export const validities = { valid: 1, unknown: 2, useless: 3 } as const

/** From whom to whom customers go: `processType`. Without purification, the entry leads to the invitation at once. */
export const handOvers = { fromEntry: 1, fromPurifying: 2, fromInviting: 3 } as const
/** What a rule goes by that hands them on. */
export const ruleKinds = { intention: 1, staff: 2, channel: 3 } as const

/** A target is for a month or for an activity. */
export const targetTypes = { month: 1, activity: 2 } as const
/** Which enquiries count. */
export const targetStandards = { all: 1, valid: 2 } as const
export const targetLevels = { store: 1, department: 2, person: 3 } as const
