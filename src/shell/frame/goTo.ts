import { isNavigationFailure, NavigationFailureType, type RouteLocationRaw, type Router } from 'vue-router'

/** Shows a screen; false when the user stays at the present one, with unsaved changes. */
export const goTo = async (router: Router, to: RouteLocationRaw) =>
  !isNavigationFailure(await router.push(to), NavigationFailureType.aborted)
