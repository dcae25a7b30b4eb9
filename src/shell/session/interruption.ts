import { nextTick, ref, shallowRef } from 'vue'
import type { Router } from 'vue-router'
import { runningUploads } from '@/common/imports/imports'
import { isSamePlace, storedUser, userInfo, type UserInfo } from '@/common/session'
import { makeWay, onNextUser } from '@/core/nextUser'
import { addPermissionStyles, permissionRules } from '@/core/page'
import { useTabStore } from '@/core/router/tabs'
import { sessionKey, sessionStamp } from '@/core/session'
import { clearSessionStore } from '@/core/storage'
import { giveUpWork, hasUnsavedWork, heldRoute } from '@/core/unsavedWork'
import { hasToChoose } from './onlyInStore'
import { openStoreSession } from './openStoreSession'

interface Interruption {
  user: UserInfo
  /** The screen to go on at; none for somebody who had opened nothing and imports nothing. */
  place?: string
}

/** The session that has ended on the server or in another window, until somebody has signed in again. */
export const interruption = shallowRef<Interruption>()
onNextUser(() => (interruption.value = undefined))
/** Changes when the screens that wait behind the sign-in are to go. */
export const screensKey = ref(0)

/**
 * Shows the sign-in. Screens with unsaved work wait behind it as they are; without any they start anew afterwards, and
 * load what they were refused.
 */
export function interruptSession(router: Router, user = userInfo()) {
  const route = router.currentRoute.value
  if (route.name === 'login') return
  if (user && !interruption.value) {
    if (hasUnsavedWork()) heldRoute.value = route
    const hasOpened = !['home', 'storeChoice'].includes(String(route.name)) || useTabStore().tabs.length > 0
    const isAtWork = hasOpened || heldRoute.value || runningUploads.size
    interruption.value = { user, place: isAtWork ? route.fullPath : undefined }
    untilSignedIn(router, user)
  }
  void router.push({ name: 'login' })
}

function untilSignedIn(router: Router, user: UserInfo) {
  const ended = sessionKey()
  const isBack = () => ![undefined, ended].includes(sessionKey()) && isSamePlace(userInfo(), user)
  const stops = [
    // "back" shows nobody what waits
    router.beforeEach(({ name }) => name === 'login' || !heldRoute.value || isBack()),
    router.afterEach(({ name }, _, failure) => {
      if (failure || name === 'login') return
      interruption.value = undefined
      heldRoute.value = undefined
      for (const stop of stops) stop()
    }),
    // one sign-in serves all windows
    sessionStamp.onChange(() => {
      if (isBack()) void router.push(interruption.value?.place ?? '/')
    }),
  ]
}

/** What opens another store may leave out the tokens: those of the sign-in hold there too. */
const withTokens = (session: UserInfo, arrived: UserInfo): UserInfo => ({
  ...session,
  erpToken: session.erpToken || arrived.erpToken,
  universityToken: session.universityToken || arrived.universityToken,
  marketLoginInfo: session.marketLoginInfo ?? arrived.marketLoginInfo,
})

/**
 * Where the user who has just signed in goes on, and the session to go on with: one of the store that was being worked
 * in, 'later' when that can't be had now. Undefined for anybody else.
 */
export async function findWayBack(arrived: UserInfo) {
  const { user, place } = interruption.value ?? {}
  if (!place || user?.account !== arrived.account) return undefined
  if (isSamePlace(arrived, user)) return { session: arrived, place }
  const result = await openStoreSession(arrived, user.storeId, arrived.erpToken)
  if (result.ok) return { session: withTokens(result.data, arrived), place }
  // a store that can't be reached right now is no reason to throw its work away
  return result.why === 'refused' ? undefined : 'later'
}

/**
 * Every window works for one person in one store. It shows the sign-in as soon as another window signs out, and nothing of
 * that person once another window works for somebody else, or in another store.
 */
export function followSession(router: Router) {
  let owner = userInfo()
  storedUser.onOwnChange((user) => (owner = user))
  permissionRules.onChange(addPermissionStyles)
  sessionStamp.onChange(async () => {
    if (!owner) return
    const user = userInfo()
    if (user && isSamePlace(owner, user)) return
    // whoever still has to choose a store may choose this one
    if (!user || hasToChoose()) return interruptSession(router, owner)
    owner = user
    const { place = '/' } = interruption.value ?? { place: router.currentRoute.value.fullPath }
    const isInFrame = ['main', 'storeChoice'].includes(String(router.resolve(place).matched[0]?.name))
    await leaveWorkplace(router)
    if (isInFrame) await router.push('/')
  })
}

/** Nothing stays in this window of whoever worked here. Their screens are gone by then, or wait behind the sign-in. */
export async function clearWorkplace() {
  useTabStore().tabs = []
  clearSessionStore()
  if (heldRoute.value) {
    screensKey.value++
    await nextTick()
  }
  makeWay()
}

/** The same from any screen. */
export async function leaveWorkplace(router: Router) {
  giveUpWork()
  await router.push({ name: 'login' })
  await clearWorkplace()
}
