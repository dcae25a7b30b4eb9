import { computed, ref, shallowRef } from 'vue'
import { lossWithProducts } from '@/common/order-detail/lostProducts'
import { mayPrice } from '@/common/order-detail/mayPrice'
import { isPaidByItself } from '@/common/order-detail/paidLines'
import { loadPackageTree, withoutEmptyLevels } from '@/common/packageTree'
import { chineseNumeral } from '@/common/round-lines/shootingTitle'
import { roundKeyOf } from '@/common/rounds'
import { sendKnowing, useList, useLoaded } from '@/core/blocks'
import { ask, askWhether, toast } from '@/core/feedback'
import { productSources } from '@facts/orders'
import { loadOrder, type OrderLine } from '../result.api'
import type { SettledRound } from '../settlement'
import { changePackage, loadNewPackage, type PackageLine } from './changePackage.api'

/** The order's products beside those of another package. Nothing is changed before the whole is confirmed. */
export function usePackageChange(round: SettledRound) {
  const { orderId } = round
  const tree = useList(loadPackageTree)
  const order = useLoaded(() => loadOrder(orderId))
  const oldRounds = computed(() => order.record?.rounds ?? [])

  /** A package type and one of its packages. */
  const path = ref<number[] | null>()
  const seryId = computed(() => path.value?.[1])
  const wanted = useLoaded(() => loadNewPackage(seryId.value!), {
    when: () => seryId.value,
    about: () => seryId.value,
  })

  const struck = shallowRef<(OrderLine | PackageLine)[]>([])
  const stays = (line: PackageLine) => !struck.value.includes(line)
  const strike = (line: PackageLine) => void (struck.value = [...struck.value, line])
  const newRounds = computed(() =>
    (wanted.record?.seryGrowProducts ?? []).flatMap((round) => {
      const seryProducts = round.seryProducts.filter(stays)
      return seryProducts.length || !round.seryProducts.length ? { ...round, seryProducts } : []
    }),
  )

  const lossOf = (lines: OrderLine[]) =>
    lossWithProducts(lines.map(({ id: detailId, productName }) => ({ ...roundKeyOf(round), detailId, productName })))

  async function confirm() {
    if (!seryId.value) return void toast.warning('请选择要转成的套系')
    if (!wanted.record || !order.record) return void toast.warning('套系产品尚未加载，请稍后重试')
    // an empty list would take the old products away and add none
    if (!wanted.record.seryGrowProducts.length) return void toast.error('没有读到新套系的拍摄和产品，暂时不能转套')
    const { orderNum, storeId, seryPrice } = order.record
    if (!(await mayPrice({ orderId, orderNum, storeId }, seryPrice, wanted.record.seryPrice))) return false
    const lines = oldRounds.value.flatMap(({ products }) => products)
    const keepsOld = await askWhether('是否保留原套系中的产品?')
    if (keepsOld === undefined) return false
    const goesWithPackage = (line: OrderLine) => line.source !== productSources.boughtOnTop && !isPaidByItself(line)
    const removed = lines.filter((line) => line.id && (!stays(line) || (!keepsOld && goesWithPackage(line))))
    const now = await loadOrder(orderId)
    if (!now.ok) return false
    if (Number(now.data.seryId) === seryId.value) {
      // an answer that got lost may have changed it: sent again, all products would come twice
      toast.warning('该订单已经是此套系')
      return true
    }
    const ids = removed.map(({ id }) => id)
    const result = await sendKnowing({ loss: () => lossOf(removed), ask: '是否继续?' }, () =>
      changePackage(orderId, seryId.value!, ids, newRounds.value),
    )
    if (result.ok) toast.success(result.msg || '转套成功')
    return result.ok
  }

  return {
    packages: computed(() => withoutEmptyLevels(tree.rows)),
    path,
    order,
    wanted,
    oldGroups: computed(() =>
      oldRounds.value.map(({ timeName, products }) => ({ title: timeName, lines: products.filter(stays) })),
    ),
    newGroups: computed(() =>
      newRounds.value.map(({ seryProducts }, place) => ({
        title: `第${chineseNumeral(place + 1)}次`,
        lines: seryProducts,
      })),
    ),
    async strikeOld(line: PackageLine & { source?: string }) {
      if (isPaidByItself(line)) toast.error(`产品「${line.productName}」已收款，请先退款`)
      else if (await ask('是否确定删除此产品?')) strike(line)
    },
    strikeNew: strike,
    confirm,
  }
}
