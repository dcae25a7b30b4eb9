import { openPlatform } from '@/common/apis'
import { recordSource } from '@/core/blocks'

export type PostList =
  `${'photographer' | 'dresser' | 'guidance' | 'beginner' | 'selecter' | 'refiner' | 'designer'}Users`

/** Of each post, the staff of the store who can hold it. */
export const loadStaffByPost = () =>
  openPlatform.get<Partial<Record<PostList, { clerkId: number; name: string }[] | null>>>(
    'sorvane/StoreClerk/getArrangeUsers/',
  )
export const staffByPost = recordSource(loadStaffByPost)
