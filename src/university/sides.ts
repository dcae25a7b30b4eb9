/** By the `belongType` of banks and courses: what the operator keeps for all stores, and what stores keep themselves. */
export const sides = { A: 'Kestrow', B: '门店' }
export type Side = keyof typeof sides
