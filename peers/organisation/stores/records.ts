/** A computer from which somebody has signed in to a store. */
export interface Device {
  id: number
  storeId: number
  /** Hardware address of its network adapter; empty for a browser. */
  device: string
  /** The client's version, or what a browser calls itself. */
  sorvaneStudioVersion: string
  /** Who signed in there last, and when. */
  clerkName: string
  loginTime: string
  /** With which the operator's support gets onto the computer. */
  remoteAccount: string
  remotePassword: string
}

export const blankIntroduction = {
  storeHeadUrl: '',
  storeName: '',
  establishTime: '',
  storeIntroduction: '',
  businessTime: '',
  payMethod: '',
  serviceFeatures: '',
  storeIntroductionUrls: [] as { url: string }[],
}

/** How the online shop presents a store; one at most. */
export type Introduction = typeof blankIntroduction & { id: number; storeId: number }

/** With which stores of its group a store shares a business module. */
export interface ModuleShare {
  id: number
  storeId: number
  moduleId: number
  /** `typeId`: 0 child, 1 wedding, 2 other. */
  lines: { typeId: number; storeId: number }[]
}

declare module '../../kernel/records' {
  interface RecordKinds {
    devices: Device
    introductions: Introduction
    moduleShares: ModuleShare
  }
}
