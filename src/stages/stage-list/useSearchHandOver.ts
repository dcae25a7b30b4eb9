import { watch } from 'vue'
import { handOver } from '@/common/order-lists'
import { whileShown } from '@/core/blocks'

/** Once the list has loaded again, the next one follows its search and no longer the row that was worked on. */
export function useSearchHandOver(list: { reply: unknown; searched?: { queryParams: string } }) {
  const handSearchOver = () => list.searched && handOver(list.searched.queryParams)
  whileShown(() => watch(() => list.reply, handSearchOver))
}
