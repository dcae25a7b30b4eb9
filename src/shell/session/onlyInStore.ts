import type { RouteLocationNormalized } from 'vue-router'
import { links } from '@/common/links'
import { isStoreUser, userInfo } from '@/common/session'
import { onlySignedIn } from '@/core/router/signedIn'

/** Whoever belongs to several stores may sign in without one. */
export const hasToChoose = () => isStoreUser() && String(userInfo()!.storeId ?? '') === ''

/**
 * Route guard of the main frame, where nearly every request names the store: who hasn't chosen one does so first. Only the
 * stores of their group are there for them before that.
 */
export const onlyInStore = ({ path }: Pick<RouteLocationNormalized, 'path'>) =>
  hasToChoose() && path !== links.groupFigures ? { name: 'storeChoice' } : onlySignedIn()
