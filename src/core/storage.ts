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
  /** Follows the changes that other windows make; returns the way to stop. */
  onChange(changed: (value: Value | undefined) => void): () => void
  /** The same for those that this window makes. */
  onOwnChange(changed: (value: Value | undefined) => void): () => void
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
      const listen = (event: StorageEvent) => {
        if (event.storageArea === window[area] && event.key === key) changed(read(event.newValue))
      }
      window.addEventListener('storage', listen)
      return () => window.removeEventListener('storage', listen)
    },
    onOwnChange(changed) {
      const listen = () => changed(get())
      ownChanges.addEventListener(ownChange, listen)
      return () => ownChanges.removeEventListener(ownChange, listen)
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

/** The keys of values of one kind, of which there are many: they begin alike. */
export const localKeys = (start: string) => Object.keys(window.localStorage).filter((key) => key.startsWith(start))

/** Removes all that this window has in the session store. */
export function clearSessionStore({ except = [] }: { except?: { key: string }[] } = {}) {
  for (const key of Object.keys(window.sessionStorage)) {
    const isOwn = key.startsWith(embeddedPrefix) === isEmbedded
    if (isOwn && !except.some((kept) => kept.key === key)) window.sessionStorage.removeItem(key)
  }
}
