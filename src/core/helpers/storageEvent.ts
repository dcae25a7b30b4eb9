import { localStore, sessionStore, type LocalValues, type SessionValues } from '../storage'

/**
 * Stores a value, in the local store for area 1, else in the session store, and tells this window by the event "setItem":
 * the browser's own "storage" event reaches only the others.
 */
export function $addStorageEvent<K extends keyof LocalValues>(area: 1, key: K, value: LocalValues[K]): void
export function $addStorageEvent<K extends keyof SessionValues>(area: 2, key: K, value: SessionValues[K]): void
export function $addStorageEvent(area: 1 | 2, key: string, value: unknown) {
  if (area === 1) localStore.set(key as keyof LocalValues, value as never)
  else sessionStore.set(key as keyof SessionValues, value as never)
  window.dispatchEvent(new Event('setItem'))
}
