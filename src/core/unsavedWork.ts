import { inject, onScopeDispose } from 'vue'
import { matchedRouteKey, type RouteLocationNormalized, type RouteRecordNormalized, type Router } from 'vue-router'
import { ask } from './feedback'
import { desktopHost } from './host'

interface Work {
  isChanged: () => boolean
  /** Puts the work somewhere safe, as a draft: the user is asked only when that fails. */
  keep?: () => Promise<boolean>
  /** The route whose component it lives and ends with. */
  screen?: RouteRecordNormalized
}

const works = new Set<Work>()

/**
 * Guards what is typed into the calling component against every way out: another screen (unless its own is kept alive),
 * the closing of its tab or window, a reload, another store, the sign-out. It also outlasts a session that has ended.
 */
export function useUnsavedWork(isChanged: Work['isChanged'], { keep }: Pick<Work, 'keep'> = {}) {
  const work = { isChanged, keep, screen: inject(matchedRouteKey, undefined)?.value }
  works.add(work)
  onScopeDispose(() => works.delete(work))
}

export const hasUnsavedWork = () => [...works].some((work) => work.isChanged())

/** Whether the screens of these route names, or all, may end. Ask before anything is done that can't be taken back. */
export const mayLeaveWork = (screens?: string[]) => mayEnd(workOf(screens))

/** The screens end now, as the user has agreed: nothing asks for them again. */
export function giveUpWork(screens?: string[]) {
  for (const work of workOf(screens)) works.delete(work)
}

const workOf = (screens?: string[]) =>
  [...works].filter(({ screen }) => !screens || screens.includes(String(screen?.name)))

let question: Promise<boolean> | undefined

async function mayEnd(ending: Work[]) {
  const changed = ending.filter((work) => work.isChanged())
  const areKept = await Promise.all(changed.map((work) => work.keep?.() ?? false))
  if (areKept.every(Boolean)) return true
  // a second try to leave, while the question stands, gets the same answer
  question ??= ask('修改尚未保存, 确定离开?').finally(() => (question = undefined))
  return question
}

function endsOnTheWay({ screen }: Work, to: RouteLocationNormalized, from: RouteLocationNormalized) {
  if (to.matched[0] !== from.matched[0]) return true // the frame goes, with all that it keeps
  return screen === from.matched.at(-1) && !screen?.meta.keepAlive && to.path !== from.path
}

/** `isHeld`: the screens stay as they are, whichever route is shown. */
export function guardRoutes(router: Router, isHeld: () => boolean) {
  // after all redirections, so that it asks once
  router.beforeResolve((to, from) => isHeld() || mayEnd([...works].filter((work) => endsOnTheWay(work, to, from))))
}

/** Closing and reloading: a browser asks by itself; the host holds the window and leaves the question to the page. */
export function guardWindow() {
  window.addEventListener('beforeunload', (event) => {
    if (hasUnsavedWork()) event.preventDefault()
  })
  const host = desktopHost()
  host?.on('unloadRefused', async (wish) => {
    if (!hasUnsavedWork() || !(await mayLeaveWork())) return
    // something else may still hold the window, and then the work is guarded as before
    const agreed = [...works]
    works.clear()
    const stop = host.on('unloadRefused', () => {
      stop()
      setTimeout(() => agreed.forEach((work) => works.add(work)))
    })
    if (wish.to === 'close') await host.closeWindow()
    else if (wish.to === 'reload') location.reload()
    else location.assign(wish.address)
  })
}
