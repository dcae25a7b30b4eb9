import type { Step } from './product'

interface Place {
  /** What is refused while money is open. Elsewhere a pickup asks. */
  checksMoney: Step[]
  /** Sending asks for the factory. */
  asksFactory: boolean
  /** A rework starts with the user as its staff, and names who answers for it. */
  asksDuty: boolean
  tellsOfMail: boolean
  /** What the operation log calls the order. */
  loggedNumber: 'orderNum' | 'arrangeNum'
}

/** Where products are moved: on the pickup screen, or in the panel that other lists open. */
export const places: Record<'pickup' | 'panel', Place> = {
  pickup: {
    checksMoney: ['send', 'mail', 'rework', 'arrive', 'take'],
    asksFactory: true,
    asksDuty: true,
    tellsOfMail: false,
    loggedNumber: 'arrangeNum',
  },
  panel: {
    checksMoney: ['mail', 'rework'],
    asksFactory: false,
    asksDuty: false,
    tellsOfMail: true,
    loggedNumber: 'orderNum',
  },
}
