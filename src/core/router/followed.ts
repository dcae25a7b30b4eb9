import type { RouteLocationRaw, Router } from 'vue-router'

/**
 * An entry of the browser's history remembers the address whose link was followed there. A link that is pressed again
 * makes a new entry; tabs and "back" lead to one whose link has done its work.
 */
const followedIn = ({ options }: Router) => options.history.state.followed

export const isFollowed = (router: Router) => followedIn(router) === router.currentRoute.value.fullPath

export function noteFollowed({ options: { history }, currentRoute }: Router) {
  const { fullPath } = currentRoute.value
  history.replace(fullPath, { ...history.state, followed: fullPath })
}

/** The way back to a screen that is kept as it was left. */
export const wayBack = (router: Router, to: Exclude<RouteLocationRaw, string>): RouteLocationRaw => ({
  ...to,
  state: { followed: router.resolve(to).fullPath },
})
