import type { RouteLocationNormalized } from 'vue-router'
import { signedInUser } from '@/common/session'

let left: { clerkId: number; address: string } | undefined

/** Whoever goes from a running exam to another tab comes back to it; another page of the learner's is a choice. */
export function noteLeaving(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  const isCalledAway = !to.path.startsWith('/ShadowHome/')
  left = isCalledAway ? { clerkId: signedInUser().clerkId, address: from.fullPath } : undefined
}

export const leftPaper = () => (left?.clerkId === signedInUser().clerkId ? left.address : undefined)
