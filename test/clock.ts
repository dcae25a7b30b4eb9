const start = process.env.TODAY ? new Date(process.env.TODAY).getTime() : Date.now()
if (Number.isNaN(start)) throw new Error(`TODAY is no time: ${process.env.TODAY}`)

/** Moves the clock of whoever calls it. It stands alone, as pages in a browser get its text. */
export function moveClock(ahead: number) {
  const ownDate = Date
  const { timeOrigin } = performance
  const now = () => ownDate.now() + ahead
  globalThis.Date = new Proxy(ownDate, {
    get: (date, name) => (name === 'now' ? now : Reflect.get(date, name)),
    apply: () => new ownDate(now()).toString(),
    construct: (date, given, made) => Reflect.construct(date, given.length ? given : [now()], made),
  })
  Object.defineProperty(performance, 'timeOrigin', { value: timeOrigin + ahead, configurable: true })
}

const computersDate = Date
/** How far the tests' time is ahead of the computer's. */
export const lead = () => Date.now() - computersDate.now()

/**
 * Every test file begins at `TODAY`, and time goes on from there. A worker runs many files: what the demo studio has
 * planned for the next minutes is still to come in each.
 */
export function startClock() {
  globalThis.Date = computersDate
  Reflect.deleteProperty(performance, 'timeOrigin')
  moveClock(start - Date.now())
}
startClock()
