import type { RouteLocationNormalized } from 'vue-router'
import { onNextUser } from '@/core/nextUser'

let left: string | undefined
onNextUser(() => (left = undefined))

/** Whoever goes from a running exam to another tab comes back to it; another page of the learner's is a choice. */
export function noteLeaving(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  left = to.path.startsWith('/ShadowHome/') ? undefined : from.fullPath
}

export const leftPaper = () => left
