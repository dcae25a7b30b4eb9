// Who may call what several areas answer: pages by their paths, and flags. An area's own rights stand in its `menu.ts`.

/** The lists of the stages: for what the staff of any stage may do. */
export const stageListPages = [
  '/takePhotos',
  '/retouching',
  '/exquisiteRepair',
  '/design',
  '/digitalDesign',
  '/choosePhotosList',
]

/** The boards of the photo control. */
export const boardPages = ['/takenControl', '/dayTables']
/** The home page leads there whoever shoots or selects: they read what is booked, and change nothing. */
const boardReaders = [...boardPages, '/takePhotos', '/choosePhotosList']
export const boardCallers = (path: string) => (path.startsWith('get') ? boardReaders : boardPages)

/** For the photo control, which other lists offer too. */
export const arrangers = [
  ...boardPages,
  'processBoard_arrangeWork',
  'choosePhotosList_saveOrderArrange',
  'exquisiteRepair_arrangeWork',
  'design_arrangeWork',
  'digitalDesign_arrange_work',
]

/** The pages that show orders: for what all of them read of an order, and write to its remarks. */
export const orderPages = [
  '/orderManage',
  '/billing',
  '/theGuestPayment',
  '/pickUp',
  '/processBoard',
  ...boardPages,
  ...stageListPages,
]

/** For the editors of stored orders. */
export const orderEditors = ['orderManage_info', 'orderManage_InfoEditMyOrder', 'orderManage_orderInfoEdit']

/** For all who move products: on the pickup screen, or in the panel that other screens show. */
export const productMovers = ['/pickUp', '/processBoard', 'design_send']

/** Whoever takes an order's money anywhere has this page. */
export const paymentsPage = '/theGuestPayment'
/** Whoever leads a selection notes what the customer buys on top of it; others may have to take the money. */
export const selectionStaff = 'choosePhotosList_select_pic'
const cardPages = ['/memberList', '/memberCards']
export const incomePage = '/otherexpenses'
/** For what every payment chooses from and prints. */
export const takers = [paymentsPage, ...cardPages, incomePage]

/** What a store spends on its channels, and what becomes of the customers whom they bring. */
const leadReportPages = ['/channelAnalysis', '/departAnalysis', '/reasonAnalysis']
export const channelPages = ['/freeChannel', ...leadReportPages]

/** Who lists what staff have earned may correct it, too. */
export const performancePage = '/performance'
export const shareEditors = 'performance_achievement'
export const allSharesReaders = 'performance_seeWhole'
/** The pages on which a store decides how income is split among its staff. */
export const splitEditors = ['/splitSettings', '/salaryPlan']

/** The audit of the money flows, their report and the statement. */
export const journalPages = ['/dailyfinance', '/flowReport', '/financialStatement']

/** A few of the stores' sums side by side, each from the page that has them all. */
export const overviewPage = '/storeOverview'

/** The right of the operator's staff who publish cases, plans and their labels for all stores. */
export const contentTeam = 'sharedContent'

/** The operator's list of all stores, from which everything is done to one. */
export const storeAdminPage = '/franchiseStoreAdmin'
export const accountKeepers = 'franchiseStoreAdmin_account_manage'
export const orderPointKeepers = 'franchiseStoreAdmin_account_manages'
export const arrivalCodeKeepers = 'franchiseStoreAdmin_show'

/** Groups of stores, and who founds a store in one. */
export const groupPage = '/groupAccounts'
export const groupKeepers = 'groupAccounts_save'

/** The operator's reports over all stores, from which the data of each can be opened. */
export const storeReportPages = [
  '/operatorDashboard',
  '/dataOverview',
  '/storeServiceReport',
  '/saleAnalysis',
  '/serverReportMore',
  '/operatorMore',
]
/** A store's leaders read the same of their own staff. */
export const ownUsagePage = '/storeUsage'

/** Whoever files samples and customers' photos keeps the types and styles that they are filed under. */
export const sampleKeepers = ['sampleShareList_save', '/sampleLibraryEditor']

/** The operator writes the release notes there that all stores read. */
export const releaseNotesPage = '/versionNotes'

/** Pushes to the app of the staff lead to contents of all kinds. */
export const appPushPage = '/appPushList'
