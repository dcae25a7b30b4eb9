import { catalogueScreens } from './catalogue/routes'
import type { Routes } from './core/router'
import { customerScreens } from './customers/routes'
import { deliveryScreens } from './delivery/routes'
import { financeScreens } from './finance/routes'
import { marketingScreens } from './marketing/routes'
import { materialScreens } from './materials/routes'
import { messagingCompanions, messagingScreens } from './messaging/routes'
import { operatorScreens } from './operator/routes'
import { orderScreens, restoreOrderTabs } from './orders/routes'
import { organisationScreens } from './organisation/routes'
import { paymentScreens } from './payments/routes'
import { printingPages, printingScreens } from './printing/routes'
import { reportScreens } from './reports/routes'
import { salaryScreens } from './salary/routes'
import { scheduleScreens } from './schedule/routes'
import { selectionPages, selectionScreens } from './selection/routes'
import { shellPages, shellScreens } from './shell/routes'
import { onlyInStore } from './shell/session/onlyInStore'
import { showcasePages, showcaseScreens } from './showcase/routes'
import { stagePages, stageScreens } from './stages/routes'
import { universityCompanions, universityScreens } from './university/routes'

/** The map of the product: every business area with its screens. */
export const areas: Routes = {
  frame: () => import('./shell/frame/MainFrame.vue'),
  beforeFrame: onlyInStore,
  companions: [...messagingCompanions, ...universityCompanions],
  home: '/home',
  restore: restoreOrderTabs,
  screens: [
    // Home and account
    ...shellScreens,
    // Customers
    ...customerScreens,
    // Orders
    ...orderScreens,
    // The shooting schedule
    ...scheduleScreens,
    // Production stages and the import of photos
    ...stageScreens,
    // Selection with the customer
    ...selectionScreens,
    // Delivery, pickup and the process board
    ...deliveryScreens,
    // Products and packages
    ...catalogueScreens,
    // Payments and member cards
    ...paymentScreens,
    // Finance: other income, the journal and its reports, the store's account
    ...financeScreens,
    // What staff earn
    ...salaryScreens,
    // How the studio is doing
    ...reportScreens,
    // Marketing: activities, sign-ups and rewards
    ...marketingScreens,
    // The university: courses, questions, exams
    ...universityScreens,
    // Messages to customers, staff and stores
    ...messagingScreens,
    // Materials, help, and what customers see in their app
    ...materialScreens,
    // The showcases, their cases and samples
    ...showcaseScreens,
    // Exports and downloads
    ...printingScreens,
    // Organisation, staff and permissions
    ...organisationScreens,
    // The operator's console
    ...operatorScreens,
  ],
  pages: [
    // Sign-in
    ...shellPages,
    // The downloads that go on behind other screens
    ...printingPages,
    // The import window
    ...stagePages,
    // The selection's own window
    ...selectionPages,
    // What customers see at the counter
    ...showcasePages,
  ],
}
