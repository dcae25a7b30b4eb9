import { getCurrentScope, onScopeDispose } from 'vue'

const reloads = new Set<() => unknown>()
let isReloading = false

/**
 * Runs `reload`, as long as its screen is there, whenever a service says that what the page shows is outdated. It must
 * leave alone what the user has typed.
 */
export function whenOutdated(reload: () => unknown) {
  if (!getCurrentScope()) return
  reloads.add(reload)
  onScopeDispose(() => reloads.delete(reload))
}

/** Colleagues have deleted or changed what a request was about: only the refusal's words tell. */
const saysSo = (refusal: string) => /请刷新|已(被)?删除/.test(refusal)

/** What a reload itself is told begins no further one: an overloaded service says the same. */
export async function followRefusal(refusal: string) {
  if (isReloading || !saysSo(refusal)) return
  isReloading = true
  await Promise.allSettled([...reloads].map(async (reload) => reload()))
  isReloading = false
}
