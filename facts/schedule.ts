/** The kinds of booking that take a place of a slot, as the services call them. */
export const scheduleTypes = { photo: 1, select: 2, aiYing: 3, lookDesign: 4, lookRefiner: 5 } as const

/** The pickup is never sent under its number. */
export const appointmentTypes = { lookRefiner: 1, lookDesigner: 2, select: 3, pickup: 4 } as const

/** Parts of a day on which somebody is away. */
export const halves = { morning: 0, afternoon: 1 } as const
