interface Wish {
  name: string
  mode: LockMode
  grant: () => void
}

/** The browser's `navigator.locks`, which the tests' page lacks. */
export function newLockManager() {
  const held = new Set<Wish>()
  const waiting: Wish[] = []
  const clash = (one: Wish, other: Wish) => one.name === other.name && [one.mode, other.mode].includes('exclusive')
  const isFree = (wish: Wish, ahead: Wish[]) => ![...held, ...ahead].some((other) => clash(wish, other))

  function grantFree() {
    for (const wish of waiting.slice()) {
      const place = waiting.indexOf(wish)
      if (!isFree(wish, waiting.slice(0, place))) continue
      waiting.splice(place, 1)
      held.add(wish)
      wish.grant()
    }
  }

  async function request(
    name: string,
    ...rest: [LockGrantedCallback<unknown>] | [LockOptions, LockGrantedCallback<unknown>]
  ) {
    const [{ mode = 'exclusive', ifAvailable }, work] = rest.length === 1 ? [{} as LockOptions, rest[0]] : rest
    const wish: Wish = { name, mode, grant: () => {} }
    if (ifAvailable && !isFree(wish, waiting)) return work(null)
    await new Promise<void>((granted) => {
      wish.grant = granted
      waiting.push(wish)
      grantFree()
    })
    try {
      return await work({ name, mode })
    } finally {
      held.delete(wish)
      grantFree()
    }
  }

  const listed = (wishes: Iterable<Wish>) => [...wishes].map(({ name, mode }) => ({ name, mode }))
  return { request, query: async () => ({ held: listed(held), pending: listed(waiting) }) }
}
