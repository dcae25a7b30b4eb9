/** How long the pages of what the operator and the stores publish can be. */
export const contentSizes = [10, 20, 50, 100, 300]
