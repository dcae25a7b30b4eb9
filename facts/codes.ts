/*
 * What the servers and the page agree on by number: single codes here, lists of states and kinds in the files beside this
 * one. Both the page and the demo studio take them from here; nothing here imports anything.
 */

/** In place of a count of photos in a package: however many there are. */
export const allPhotos = -1

/** The `detailId`s of the two products that every selection has. */
export const fixedProducts = { ruDi: -1, ruCe: -2 } as const

/** How photos are shown and cleared: pictures, and cameras' raw files. */
export const photoFormats = { ordinary: 1, raw: 2 } as const

/** The way of payment that takes from a member card. */
export const cardMethodId = '1092'

/** The kinds of income that a store has a split setting for. */
export const splitTypes = { early: 1, late: 2, cardOpening: 3, recharge: 4, otherIncome: 5, service: 6 } as const

/** Marks of a member card. */
export const cardMarks = { class: 1, label: 2 } as const

/** What a condition of a commission plan is about. */
export const conditionKinds = { process: 1, payMethod: 2, channel: 3, link: 4 } as const

/** Costs stand in one dictionary with the reasons of rewards and fines. */
export const costType = 3

/** The operator's departments that reports ask for; the first holds all that sell. */
export const operatorDepartments = { sales: 2, service: 11 } as const

/** The pickup among the stages whose to-dos are counted. */
export const pickupStep = 5

/** The `status` of a package that is on the shelf. */
export const onShelf = 1

/** The one category of the customers' app whose articles can be popular. */
export const popularTypeId = 2253

/** The answers of a question that is judged. */
export const judgements = ['正确', '错误']
