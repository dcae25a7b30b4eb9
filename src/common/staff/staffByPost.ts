import { recordSource } from '@/core/blocks'
import { callApi, get, openPlatform } from '@/core/request'

export type PostList =
  `${'photographer' | 'dresser' | 'guidance' | 'beginner' | 'selecter' | 'refiner' | 'designer'}Users`

/** Of each post, the staff of the store who can hold it. */
export const loadStaffByPost = () =>
  callApi<Partial<Record<PostList, { clerkId: number; name: string }[] | null>>>(
    openPlatform,
    get('sorvane/StoreClerk/getArrangeUsers/'),
  )
export const staffByPost = recordSource(loadStaffByPost)
