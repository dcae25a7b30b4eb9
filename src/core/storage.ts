import type { LocationQuery } from 'vue-router'
import type { ImportFile, ImportStage, UploadProgress } from '@/common/imports/imports'
import type { MenuGroup } from '@/common/menu'
import type { UserInfo } from './session'
import type { SettingInfo } from '@/common/stores/storeSettings'
import type { TabRecord } from './router/tabs'

/*
 * What the client keeps in the browser's stores. What windows share is in the local store, what belongs to one window in
 * the session store. Whoever owns a value declares it once, under the key and in the form that earlier releases wrote:
 *
 *     const skippedRelease = localText('skipUpdated')
 *     const lastSearch = localValue<PackageQuery>('TaoXiSearchData_vrk')
 */

export interface Stored<Value> {
  readonly key: string
  get(): Value | undefined
  set(value: Value): void
  remove(): void
  /** Follows the changes that this window or another one makes; returns the way to stop. */
  onChange(changed: (value: Value | undefined) => void): () => void
}

interface Form<Value> {
  read(text: string): Value | undefined
  write(value: Value): string
}

const plain: Form<string> = { read: (text) => text, write: String }
const json = <Value>(): Form<Value> => ({
  read(text) {
    try {
      return (JSON.parse(text) as Value | null) ?? undefined
    } catch {
      return undefined // written by something else: counts as absent
    }
  },
  write: (value) => JSON.stringify(value),
})

/** The browser tells only the other windows of a change. */
const ownChanges = new EventTarget()

function stored<Value>(area: 'localStorage' | 'sessionStorage', key: string, form: Form<Value>): Stored<Value> {
  const read = (text: string | null) => (text === null ? undefined : form.read(text))
  const get = () => read(window[area].getItem(key))
  const ownChange = `${area} ${key}`
  return {
    key,
    get,
    set(value) {
      window[area].setItem(key, form.write(value))
      ownChanges.dispatchEvent(new Event(ownChange))
    },
    remove() {
      window[area].removeItem(key)
      ownChanges.dispatchEvent(new Event(ownChange))
    },
    onChange(changed) {
      const here = () => changed(get())
      const elsewhere = (event: StorageEvent) => {
        if (event.storageArea === window[area] && event.key === key) changed(read(event.newValue))
      }
      ownChanges.addEventListener(ownChange, here)
      window.addEventListener('storage', elsewhere)
      return () => {
        ownChanges.removeEventListener(ownChange, here)
        window.removeEventListener('storage', elsewhere)
      }
    },
  }
}

// A page embedded in another of our pages is given the same session storage by the browser, but is a window of its own.
const embeddedPrefix = 'embedded:'
const isEmbedded = window.self !== window.top
const inSession = (key: string) => (isEmbedded ? embeddedPrefix + key : key)

/** Kept as JSON. */
export const localValue = <Value>(key: string) => stored('localStorage', key, json<Value>())
export const sessionValue = <Value>(key: string) => stored('sessionStorage', inSession(key), json<Value>())
/** Kept as it is. */
export const localText = (key: string) => stored('localStorage', key, plain)
export const sessionText = (key: string) => stored('sessionStorage', inSession(key), plain)

/** Removes all that this window has in the session store. */
export function clearSessionStore({ except = [] }: { except?: { key: string }[] } = {}) {
  for (const key of Object.keys(window.sessionStorage)) {
    const isOwn = key.startsWith(embeddedPrefix) === isEmbedded
    if (isOwn && !except.some((kept) => kept.key === key)) window.sessionStorage.removeItem(key)
  }
}

/**
 * Everything the client keeps in the browser's stores, by key. What windows share is in the local store, what belongs
 * to one window in the session store. Keys and forms are those that earlier releases wrote.
 */
export interface LocalValues {
  userinfo: UserInfo
  /** Permission key to 1 or 0. */
  authPer: Record<string, number>
  /** Codes that `isAuth` looks up. */
  permissions: string[]
  erpToken: string
  marketToken: string
  universityToken: string
  /** The user's permission rules as "<style>…</style>". */
  permissionCss: string
  sorvaneRidoZidVersion: string
  /** `menuId` of the marked item of the side menu, "aa" for none; read as text. */
  codeZ: string | number
  /** The side menu as it came last. */
  menuErpList: MenuGroup[]
  updateMainTabs: TabRecord[]
  /** Whether the host forgets the sign-in at its end. */
  autoLogInCancel: boolean
  /** Imports running in the import window, by store and staff member. */
  [running: `${number}_${number}-import`]: number
  /** An import that ended with failures, for the main window to show. */
  errorShow: string
  /** 1: the import window is to stop; it removes this and answers with `handleTasking`. */
  isTasking: 1
  handleTasking: 1
  isTakes: ImportFile[]
  isRetouchs: ImportFile[]
  isExquisite: ImportFile[]
  isDesign: ImportFile[]
  /** Users who have import queues in this browser. */
  DBKeys: string[]
  /** How the photo-control board was left. */
  findDetailStatus: unknown
  yearTimes: unknown
  monthTimes: unknown
  dayTimes: unknown
  valueDate: unknown
  /** The store's settings; payment and selection dialogs may have written single fields before the first load. */
  settingInfo: Partial<SettingInfo>
  /** This workstation's printers, by name. */
  localTriplicate: string
  localPrinterA4: string
  /** Width and height of the three-part form, in tenths of a millimetre. */
  SLSize: { w: number; h: number }
  /** The marketing token again, under the name that the marketing pages read. */
  lb: string
  isOffice: unknown
  /** "1" once an account that manages marketing was signed in. */
  manage: string
  deviceNumber: unknown
  /** The remembered account; empty when nothing is remembered. */
  lastUserName: string
  /** "true" or "false". */
  lastCheckUser: string
  /** Earlier releases kept the password here. */
  lastUserPassword: string
  /** The release that the user declined last. */
  skipUpdated: string
}

export interface SessionValues extends ImportProgress {
  /** The order-detail tab opened last; its route is made again after a reload. */
  localRouter: { name: string; path: string; meta: { title: string } }
  /** "reload", or the time of the last reload after a failed load of a screen's code. */
  chunkError: string
  /** The order that the next screen should find. */
  selectOrderNum: string
  serviceorderNum: string
  /** The order that a stage list was left with. */
  activeOrderId: unknown
  isServe: unknown
  orderId: unknown
  /** The order forms open at once; `value` is the part of the tab's name after its first "-". */
  billArr: { key: string; value: string; query: LocationQuery }[]
}

type ImportProgress = { [Stage in ImportStage as `percentArr-${Stage}`]: UploadProgress[] } & {
  /** One entry per batch that isn't finished. */
  [Stage in ImportStage as `fileArr-${Stage}`]: unknown[]
}

/** Keys stored as they are; every other value is JSON text. */
const plainTexts = new Set<string>([
  'erpToken',
  'marketToken',
  'universityToken',
  'permissionCss',
  'sorvaneRidoZidVersion',
  'codeZ',
  'errorShow',
  'localTriplicate',
  'localPrinterA4',
  'lb',
  'manage',
  'lastUserName',
  'lastCheckUser',
  'lastUserPassword',
  'skipUpdated',
  'chunkError',
  'selectOrderNum',
  'serviceorderNum',
] satisfies (keyof LocalValues | keyof SessionValues)[])

function read(key: string, stored: string | null): unknown {
  if (stored === null) return undefined
  if (plainTexts.has(key)) return stored
  try {
    return JSON.parse(stored)
  } catch {
    return undefined // written by something else: counts as absent
  }
}

class TypedStore<Values> {
  constructor(
    private readonly area: () => Storage,
    private readonly prefix = '',
  ) {}

  get<K extends keyof Values & string>(key: K): Values[K] | undefined {
    return read(key, this.area().getItem(this.prefix + key)) as Values[K] | undefined
  }

  set<K extends keyof Values & string>(key: K, value: Values[K]) {
    this.area().setItem(this.prefix + key, plainTexts.has(key) ? String(value) : JSON.stringify(value))
  }

  remove(...keys: (keyof Values & string)[]) {
    for (const key of keys) this.area().removeItem(this.prefix + key)
  }

  /** Removes every key of this store except the given ones. */
  clear({ except = [] }: { except?: (keyof Values & string)[] } = {}) {
    const kept = new Set(except.map((key) => this.prefix + key))
    for (const key of Object.keys(this.area())) {
      const isOwn = this.prefix ? key.startsWith(this.prefix) : !key.startsWith(embeddedPrefix)
      if (isOwn && !kept.has(key)) this.area().removeItem(key)
    }
  }

  /** Follows a key's changes made by other windows; returns the way to stop. */
  onChange<K extends keyof Values & string>(key: K, changed: (value: Values[K] | undefined) => void) {
    const listen = (event: StorageEvent) => {
      if (event.storageArea === this.area() && event.key === this.prefix + key) {
        changed(read(key, event.newValue) as Values[K] | undefined)
      }
    }
    window.addEventListener('storage', listen)
    return () => window.removeEventListener('storage', listen)
  }
}

export const localStore = new TypedStore<LocalValues>(() => window.localStorage)

export const sessionStore = new TypedStore<SessionValues>(() => window.sessionStorage, isEmbedded ? embeddedPrefix : '')
