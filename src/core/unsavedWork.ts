import { promiseTimeout } from '@vueuse/core'
import { computed, inject, markRaw, onScopeDispose, shallowRef, type InjectionKey } from 'vue'
import { matchedRouteKey, type RouteLocationNormalized, type RouteRecordNormalized, type Router } from 'vue-router'
import { ask } from './feedback'
import { copyOf } from './helpers/copyOf'
import { isAlike } from './helpers/isAlike'
import { desktopHost } from './host'
import { onNextUser, untilNextUser } from './nextUser'

/** A dialog, or what else is closed with the work in it. */
export interface WorkPlace {
  around?: WorkPlace
  /** False also while the user is asked whether it may close. */
  isOpen?: () => boolean
}

export const workPlaceKey: InjectionKey<WorkPlace> = Symbol('work place')

export interface Work {
  isChanged: () => boolean
  /** Puts the work somewhere safe, as a draft: the user is asked only when that fails. */
  keep?: () => Promise<boolean>
  /** The route whose component it lives and ends with. */
  screen?: RouteRecordNormalized
  place?: WorkPlace
}

const works = untilNextUser(new Set<Work>())

/**
 * Guards what is typed into the calling component against every way out: another screen (unless its own is kept alive),
 * the closing of its tab or window, a reload, another store, the sign-out. It also outlasts a session that has ended.
 * A dialog around the component asks before it closes; one that the component itself shows gets the work as `work`.
 */
export function useUnsavedWork(isChanged: Work['isChanged'], { keep }: Pick<Work, 'keep'> = {}): Work {
  const screen = inject(matchedRouteKey, undefined)?.value
  const work = markRaw({ isChanged, keep, screen, place: inject(workPlaceKey, undefined) })
  works.add(work)
  onScopeDispose(() => works.delete(work))
  return work
}

export const hasUnsavedWork = () => [...works].some((work) => work.isChanged())

/** While this is set, the screens of this route wait with their work behind the sign-in. */
export const heldRoute = shallowRef<RouteLocationNormalized>()
onNextUser(() => (heldRoute.value = undefined))

/** Whether all screens may end. Ask before anything is done that can't be taken back. */
export const mayLeaveWork = ({ except }: { except?: Work } = {}) => mayEnd((work) => work !== except)

/** All screens end now: nothing asks for them again, or keeps a draft of theirs. */
export const giveUpWork = () => works.clear()

/** Whether a dialog may close, with all that was typed in it. `own` is kept by whoever shows it. */
export const mayCloseWork = (own?: Work, place?: WorkPlace) =>
  mayEnd(
    (work) => work === own || (place !== undefined && isWithin(work.place, place)),
    () => '确认未保存关闭？',
  )
export const isWithin = (inner: WorkPlace | undefined, place: WorkPlace): boolean =>
  inner !== undefined && (inner === place || isWithin(inner.around, place))

/** For the screens that are kept alive; the others are asked for when they are left. */
export const mayCloseTabs = (names: string[]) => mayEnd((work) => isInTab(work, names))
/** Whether a tab holds changes that nobody has saved. */
export const isTabChanged = (name: string) => [...works].some((work) => isInTab(work, [name]) && work.isChanged())

const isInTab = ({ screen }: Work, names: string[]) =>
  screen?.meta.keepAlive === true && names.includes(String(screen.name))

/** Nobody waits longer for a draft to be written. */
const patience = 3000
let question: Promise<boolean> | undefined

const leaving = (lost: Work[]) => `${tabsOf(lost)}修改尚未保存, 确定离开?`

async function mayEnd(ends: (work: Work) => boolean, words = leaving) {
  const wasHeld = heldRoute.value
  const changed = [...works].filter((work) => ends(work) && work.isChanged())
  const areKept = await Promise.all(
    changed.map(async ({ keep }) => keep && Promise.race([keep(), promiseTimeout(patience)])),
  )
  const lost = changed.filter((_, place) => !areKept[place])
  if (!lost.length) return true
  if (heldRoute.value !== wasHeld) return false // the session has ended meanwhile
  // a second try to leave, while the question stands, gets the same answer
  question ??= ask(words(lost)).finally(() => (question = undefined))
  return question
}

/** Forms may be out of sight. */
function tabsOf(lost: Work[]) {
  const titles = lost.flatMap(({ screen }) => (screen?.meta.keepAlive && screen.meta.title) || [])
  return titles.length ? `「${[...new Set(titles)].join('」「')}」的` : ''
}

const acts = ['pointerdown', 'click', 'keydown', 'input', 'change', 'drop']
const untouched = new Set<() => void>()
function endUntouched() {
  for (const note of untouched) note()
  untouched.clear()
}
// before whatever it changes
for (const act of acts) window.addEventListener(act, endUntouched, true)

/**
 * Whether the user has changed a form since `begin()`. What the program fills in counts as no change, also when it comes
 * a moment late: it stands there before the user first does anything.
 */
export function useEdits(read: () => unknown) {
  const was = shallowRef<{ form: unknown }>()
  const note = () => (was.value = { form: copyOf(read()) })
  function begin() {
    was.value = undefined
    untouched.add(note)
  }
  /** Fields that the program has filled in while the user was already at work. */
  function take(fields: object) {
    if (was.value) was.value = { form: { ...(was.value.form as object), ...copyOf(fields) } }
  }
  onScopeDispose(() => untouched.delete(note), true)
  return { begin, take, isEdited: computed(() => was.value !== undefined && !isAlike(read(), was.value.form)) }
}

/** For a dialog whose form stands there from the start: `useUnsavedEdits(() => form)`. */
export function useUnsavedEdits(read: () => unknown) {
  const { begin, isEdited } = useEdits(read)
  begin()
  return useUnsavedWork(() => isEdited.value)
}

function endsOnTheWay({ screen }: Work, to: RouteLocationNormalized, from: RouteLocationNormalized) {
  if (to.matched[0] !== from.matched[0]) return true // the frame goes, with all that it keeps
  return screen === from.matched.at(-1) && !screen?.meta.keepAlive && to.path !== from.path
}

export function guardRoutes(router: Router) {
  // after all redirections, so that it asks once
  router.beforeResolve((to, from) => heldRoute.value !== undefined || mayEnd((work) => endsOnTheWay(work, to, from)))
}

/** For one try to close or reload: something else, such as a running import, may still hold the window. */
let hasAgreed = false

/** After `mayLeaveWork`. */
export function reloadAsAgreed() {
  hasAgreed = true
  location.reload()
}

/** Closing and reloading: a browser asks by itself; the host holds the window and leaves the question to the page. */
export function guardWindow() {
  let isHeldForWork = false
  window.addEventListener('beforeunload', (event) => {
    isHeldForWork = !hasAgreed && hasUnsavedWork()
    hasAgreed = false
    if (isHeldForWork) event.preventDefault()
  })
  const host = desktopHost()
  host?.on('unloadRefused', async (wish) => {
    if (!isHeldForWork || !(await mayLeaveWork())) return host.send('staysOpen')
    hasAgreed = true
    if (wish.to === 'leave') location.assign(wish.address)
    else if (wish.to === 'reload') location.reload()
    else await host.closeWindow()
  })
}
