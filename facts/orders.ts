/** What an order is about. Only those of services have no shooting. */
export const serviceKinds = {
  child: 0,
  wedding: 1,
  pregnancy: 2,
  portrait: 3,
  service: 4,
  homeVisit: 5,
  family: 6,
  likeness: 8,
  image: 9,
} as const

/** `serviceStatus` of a service line. */
export const serviceStates = { open: 0, done: 1, cancelled: 2 } as const

/** How far the work of a stage has come. */
export const stageStates = { waiting: 0, done: 1, running: 2 } as const
/** The list of each work after the shooting: whoever may reset it there also says who has done it. */
export const workLists = {
  beginner: 'retouching',
  select: 'choosePhotosList',
  refiner: 'exquisiteRepair',
  lookRefiner: 'exquisiteRepair',
  designer: 'design',
  lookDesigner: 'design',
} as const
/** How far a look has come: between its beginning and its end the customer and the staff take turns. */
export const lookStates = { waiting: 0, done: 1, toRepair: 2, toLookAt: 3 } as const

/** `delType`: how an order came into the recycle bin. */
export const removals = { deleted: 1, voided: 2, refunded: 3, chargedBack: 4 } as const

/** `source` of a product: what it came by. */
export const productSources = { ofPackage: '原始', boughtOnTop: '加挑', upgraded: '升级' }

/** Where a product is on its way to its customer. */
export const productStates = { waiting: 1, sent: 2, inStore: 3, mailed: 4, taken: 5, reworked: 6 } as const
