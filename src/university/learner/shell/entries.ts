import { ref } from 'vue'
import { onNextUser } from '@/core/nextUser'

/** The shell's menu, by the names of the routes beside it. */
export const entries = [
  { name: 'filmHome', label: '首页' },
  { name: 'filmClass', label: 'Kestrow课程' },
  { name: 'filmShopClass', label: '门店课程' },
]

/** The entry that was chosen last. It outlives the shell, which the frame builds anew for each page. */
export const markedEntry = ref('filmHome')
onNextUser(() => (markedEntry.value = 'filmHome'))
