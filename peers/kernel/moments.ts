const minute = 60_000

/** A moment in local time as the services write it: "2026-03-08 10:00:00". */
export function momentText(moment = new Date()): string {
  const local = new Date(moment.getTime() - moment.getTimezoneOffset() * minute)
  return local.toISOString().slice(0, 19).replace('T', ' ')
}

export const minutesAgo = (minutes: number) => momentText(new Date(Date.now() - minutes * minute))
