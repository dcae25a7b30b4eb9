const forgets = new Set<() => void>()
let usersBefore = 0

/**
 * What a module keeps between screens is that of whoever works here. The next person at this computer finds nothing of it,
 * as on a new page, and no test finds anything of another. A module says so where it declares the value:
 *
 *     let lastComment = ''
 *     onNextUser(() => (lastComment = ''))
 */
export const onNextUser = (forget: () => void) => void forgets.add(forget)

/** `const chosenSizes = untilNextUser(new Map<string, number>())` is empty again by then. */
export function untilNextUser<Kept extends { clear: () => void }>(kept: Kept) {
  onNextUser(() => kept.clear())
  return kept
}

/** For what is under way: gives what says whether its user has left since. */
export function watchUser() {
  const own = usersBefore
  return () => own !== usersBefore
}

/** Whoever worked here is gone, or is in another store. */
export function makeWay() {
  usersBefore++
  for (const forget of forgets) forget()
}
