/** What a store is set up for. */
export const storeTypes = { child: 0, wedding: 1, combined: 2 } as const

/** Who is disabled can't sign in; a deleted person is disabled, too. */
export const staffStates = { disabled: 0, atWork: 1 } as const

/** What an entry of the tree of menus and rights is. */
export const entryTypes = { directory: 0, page: 1, button: 2, other: 3, shortcut: 4 } as const
