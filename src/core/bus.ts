import { getCurrentScope, onScopeDispose } from 'vue'

/** The events that the screens of one window send each other. */
export interface BusEvents {
  /** The settings of the local photo cache were saved; carries the days kept. */
  photoCacheSaved: number
  /** The side menu was collapsed or opened. */
  menuCollapsed: boolean
  /** A user without an enterprise asked for a screen: the frame offers to create one. */
  needsEnterprise: undefined
}

type Handler<K extends keyof BusEvents> = (payload: BusEvents[K]) => void
const handlers = new Map<keyof BusEvents, Set<Handler<never>>>()

export const bus = {
  emit<K extends keyof BusEvents>(name: K, ...payload: BusEvents[K] extends undefined ? [] : [BusEvents[K]]) {
    for (const handler of [...(handlers.get(name) ?? [])]) (handler as (value: unknown) => void)(payload[0])
  },
  /** Listens until the calling component goes, or until the returned function is called. */
  on<K extends keyof BusEvents>(name: K, handler: Handler<K>) {
    const listening = handlers.get(name) ?? new Set()
    handlers.set(name, listening.add(handler as Handler<never>))
    const stop = () => void listening.delete(handler as Handler<never>)
    if (getCurrentScope()) onScopeDispose(stop)
    return stop
  },
  /** Ends all listening to an event, whoever started it. */
  off(name: keyof BusEvents) {
    handlers.get(name)?.clear()
  },
}
