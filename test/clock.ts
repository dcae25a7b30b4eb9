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

const { TODAY } = process.env
/** How far the tests' time, which begins at `TODAY` and goes on from there, is ahead of the computer's. */
export const lead = TODAY ? new Date(TODAY).getTime() - Date.now() : 0
if (Number.isNaN(lead)) throw new Error(`TODAY is no time: ${TODAY}`)
if (lead) moveClock(lead)
