/**
 * The paths by which the home page, the header and other areas lead to screens that aren't their own. The area that has
 * a screen takes its route's path from here. A link to a page of the menu is offered only where `isInMenu` finds it.
 */
export const links = {
  customers: '/clientResourceManage',
  channelFees: '/freeChannel',
  billing: '/billing',
  orders: '/orderManage',
  orderEditor: '/orderDetails',
  payments: '/theGuestPayment',
  scheduleBoard: '/takenControl',
  shootings: '/takePhotos',
  selections: '/choosePhotosList',
  pickup: '/pickUp',
  /** With the `orderNum` that is looked for. */
  performance: '/performance',
  previewEditor: '/foresightEdit',
  albumEditor: '/twovolumesEdit',
  sendOutConfirmation: '/sendOutConfirmation',
  bestCases: '/bestPractice',
  knowledgeBase: '/knowledgeBase',
  helpCentre: '/supportCenter',
  groupFigures: '/storeData',
  /** With the `id` of the store that it begins with. */
  statement: '/financialStatement',
  exportRecords: '/derivedRecord',
  /** With the `commentId` of a comment on an offline course. */
  commentMedia: '/commentMedia',
  /** Pages that fill a window of their own. */
  selectionWindow: '/choosePhotos',
  showcaseWindow: '/orderTaking',
  importWindow: '/import',
  exportWindow: '/exportLog',
  /** No screen of ours: the menu names an outside service's page so. */
  feedback: '/prizeFeedback',
} as const

/** The path behind an item of the menu, which still calls the help centre by an earlier one. */
export const screenPath = (url: string) => (url === '/helpCenter' ? links.helpCentre : url)
