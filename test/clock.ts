/**
 * Every test file begins at an ordinary time, whatever the computer's calendar says, and time goes on from there.
 * `TODAY=2027-01-01T00:10 TZ=UTC npx vitest run` begins at another one. A test that needs a certain day says so itself.
 */
const start = new Date(process.env.TODAY ?? '2026-11-18T10:00').getTime()
if (Number.isNaN(start)) throw new Error(`TODAY is no time: ${process.env.TODAY}`)

const realDate = Date
const { timeOrigin } = performance
let ahead = 0
const now = () => realDate.now() + ahead
globalThis.Date = new Proxy(realDate, {
  get: (date, name) => (name === 'now' ? now : Reflect.get(date, name)),
  apply: () => new realDate(now()).toString(),
  construct: (date, given, made) => Reflect.construct(date, given.length ? given : [now()], made),
})
Object.defineProperty(performance, 'timeOrigin', { get: () => timeOrigin + ahead, configurable: true })

/** A worker runs many files, and what the demo studio has planned for the next minutes is still to come in each. */
export const startClock = () => void (ahead = start - realDate.now())
startClock()
