import { shallowRef } from 'vue'
import { begunAmong, lossWithProducts } from '@/common/order-detail/lostProducts'
import { isPaidByItself } from '@/common/order-detail/paidLines'
import { ProductPicker, type PickedProduct } from '@/common/products'
import { roundKeyOf } from '@/common/rounds'
import {
  lossOfAll,
  runAction,
  runDelete,
  saveSharedText,
  useAnswer,
  useList,
  useSingleSave,
  type Loss,
} from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { useRowSaves } from '@/core/fields'
import { whileBusy } from '@/core/presses'
import { mapData } from '@/core/request'
import { useProductionSheet } from '@/printing'
import { fixedProducts } from '@facts/codes'
import { productSources } from '@facts/orders'
import { loadOrder, loadSales } from '../result.api'
import type { SettledRound } from '../settlement'
import type { Result } from '../useResult'
import {
  addProducts,
  emptyProducts,
  lineOf,
  loadSettledProducts,
  moveToNextRound,
  removeProducts,
  saveProductNote,
  upgradeProduct,
  type ProductNote,
  type SettledProduct,
} from './products.api'

const idsOf = (rows: SettledProduct[]) => rows.map(({ detailId }) => detailId)
const nameOf = ({ productName }: { productName: string }) => productName
const fixedNames: Record<number, string | undefined> = { [fixedProducts.ruDi]: '入底', [fixedProducts.ruCe]: '入册' }
const fixedName = ({ detailId }: SettledProduct) => fixedNames[detailId]
const isUpgraded = ({ source }: SettledProduct) => source === productSources.upgraded

/** An upgraded product counts as paid with its package. Only a paid add-on sale may hold what was taken for the upgrade. */
async function moneyForUpgrades(round: SettledRound, rows: SettledProduct[]): Loss {
  const names = rows.filter((row) => isUpgraded(row) && isPaidByItself(row)).map(nameOf)
  if (!names.length) return { ok: true, data: '', msg: '' }
  return mapData(await loadSales(round), (sales) => {
    const isTaken = sales?.some(({ receivables, arrears }) => Number(receivables) > Number(arrears))
    return isTaken && `加挑已收款，其中可能有升级${names.join('、')}的差价，需要时请先退款。`
  })
}

/** Tells what stands in the way, if anything does. */
function objects(obstacle: string | false | undefined) {
  if (obstacle) toast.error(obstacle)
  return Boolean(obstacle)
}

/** The products of a round, and all that can be done to them. */
export function useSelectedProducts(round: SettledRound, result: Result) {
  const list = useList(() => loadSettledProducts(round))
  const ticked = shallowRef<SettledProduct[]>([])
  const noneTicked = () => !ticked.value.length && '请先选择产品'
  const reload = () => Promise.all([list.reload(), result.reload()])
  const stored = (rows: SettledProduct[]) =>
    rows.map(({ detailId, productName }) => ({ ...roundKeyOf(round), detailId, productName }))
  const told = { declinedText: '已取消', okText: true, after: reload } as const

  const pickProducts = useAnswer(ProductPicker)
  const adding = useSingleSave<string[]>()
  async function take(products: PickedProduct[]) {
    const added = await adding.save(products.map(nameOf), () => addProducts(round, products))
    if (!added.ok) return false
    toast.success(added.msg || '添加成功')
    await reload()
    return true
  }
  const add = () => pickProducts({ take })

  async function upgrade() {
    const [row, other] = ticked.value
    const onlyOne = '单次只能升级一个产品'
    if (objects(noneTicked() || (other && onlyOne) || (fixedName(row!) && '该产品不能进行升级'))) return
    const take = async ([product, second]: PickedProduct[]) =>
      !objects(second && onlyOne) &&
      runAction({
        ...told,
        loss: () => begunAmong(stored([row!])),
        ask: '仍要升级吗？',
        atOnce: true,
        send: () => upgradeProduct(round, row!.detailId, product!),
      })
    await pickProducts({ take })
  }

  async function remove() {
    const rows = ticked.value
    const fixed = rows.map(fixedName).find(Boolean)
    const paid = rows.find((row) => isPaidByItself(row) && !isUpgraded(row))
    const obstacle = (fixed && `${fixed}不能删除`) || (paid && `产品「${nameOf(paid)}」已收款，请先退款`)
    if (objects(noneTicked() || obstacle)) return
    const ofPackage = rows.filter((row) => row.source !== productSources.boughtOnTop).map(nameOf)
    const price = ofPackage.length ? `${ofPackage.join('、')}是套系中的产品，删除后再添加要另外收费。` : ''
    await runDelete({
      ...told,
      loss: async () => {
        const looks = await Promise.all([moneyForUpgrades(round, rows), lossWithProducts(stored(rows))])
        return lossOfAll(looks, price + looks.map((look) => (look.ok && look.data) || '').join(''))
      },
      atOnce: true,
      send: () => removeProducts(round, idsOf(rows)),
    })
  }

  async function pickAgain() {
    const rows = ticked.value.length ? ticked.value : list.rows
    await runAction({
      ...told,
      loss: () => begunAmong(stored(rows)),
      ask: '全部重选, 是否继续?',
      send: () => emptyProducts(round, idsOf(rows)),
    })
  }

  async function postpone() {
    const rows = ticked.value
    const fixed = rows.map(fixedName).find(Boolean)
    if (objects(noneTicked() || (fixed && `${fixed}不能转移到下一次使用`))) return
    await runAction({
      ...told,
      loss: () => begunAmong(stored(rows)),
      ask: '转移到下一次拍摄图片会自动清空, 是否继续?',
      send: () => moveToNextRound(round, idsOf(rows)),
    })
  }

  const askPackage = useAnswer(() => import('../change-package/ChangePackage.vue'))
  async function changePackage() {
    await askPackage({ round })
    // also when it was given up: a change whose answer got lost may have been made
    await reload()
  }

  const openSheet = useProductionSheet()
  const areRowsSaved = useRowSaves()
  /** The sheet shows what the service has, so the form is saved first. */
  async function print(form: 'pictures' | 'print') {
    const mayGoOn = async () => (await areRowsSaved()) || ask('标红的规格或备注没有保存，单上不会有。仍要打单吗？')
    const isSaved = async () => (await mayGoOn()) && (await result.saveChanges()) && result.reload()
    if (!(await whileBusy(isSaved))) return
    await openSheet({ ...round, arrears: result.info?.arrears, orderType: round.orderTypes }, form)
  }

  const saveNote = (label: string, { detailId, ...row }: SettledProduct, field: ProductNote, text: string) =>
    result.inTurn(() =>
      saveSharedText({
        label,
        was: row[field],
        text,
        read: async () => mapData(await loadOrder(round.orderId), (order) => lineOf(order, detailId)?.[field]),
        save: () => saveProductNote(detailId, field, text),
        reload: list.reload,
      }),
    )

  return { list, ticked, add, upgrade, remove, pickAgain, postpone, changePackage, print, saveNote }
}
