import { ref, shallowRef, watch } from 'vue'
import { useAnswer, useList, useRowMenu } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { handOver } from '../order-lists'
import { mayHandOut, maySendOut } from './guards'
import { places } from './places'
import {
  isDone,
  isWithCustomer,
  productStates,
  progressSteps,
  withStates,
  type Product,
  type ProgressRow,
  type Step,
} from './product'
import { loadProducts, moveProducts, type Move } from './progress.api'
import { useFactoryMenu } from './useFactoryMenu'

export interface ProgressProps {
  row: ProgressRow
  place?: keyof typeof places
  /** What the rows of the list behind are: 产品 unless given. */
  subject?: string
}

/** A product comes to the store or goes by mail, never both. */
const rivals: Partial<Record<Step, Step>> = { arrive: 'mail', mail: 'arrive' }

export function useProductProgress({ row, place = 'panel', subject = '产品' }: ProgressProps, changed: () => void) {
  const rules = places[place]
  handOver(row.orderNum)

  const list = useList(() => loadProducts(row))
  const ticked = shallowRef<Product[]>([])
  watch(
    () => list.rows,
    (rows) => (ticked.value = rows),
    { once: true },
  )

  const showMenu = useRowMenu()
  const chooseFactory = useAnswer(() => import('./FactoryChooser.vue'))
  const askForText = useAnswer(() => import('./TextDialog.vue'))
  const askForRework = useAnswer(() => import('./ReworkDialog.vue'))

  function reload() {
    changed()
    return list.reload()
  }

  /** The products whose rework is recorded while its marking failed: the next try only marks them. */
  const recorded = new Set<Product['id']>()

  /** Not as long as its dialogs are open: whoever leaves them goes on at the button. */
  const isMoving = ref(false)
  async function move(wish: Move, { tells = !wish.byMenu } = {}) {
    isMoving.value = true
    const result = await moveProducts(row, wish)
    if (result.ok && wish.step === 'rework') for (const { id } of wish.products) recorded.delete(id)
    if (result.ok && tells && result.msg) toast.success(result.msg)
    // without an answer it may have been done
    if (result.ok || result.why === 'failed') await reload()
    isMoving.value = false
    return result
  }

  async function mayGoOn({ step, products, byMenu }: Move) {
    if (!products.length) {
      toast.error('请勾选相应产品')
      return false
    }
    // a cell puts a single state right
    const isHeld = rules.checksMoney.includes(step) && (!byMenu || step === 'rework')
    const isGivenAway = (step === 'take' || step === 'mail') && !products.every(isWithCustomer)
    if ((isHeld || isGivenAway) && !(await mayHandOut([row], { asks: !isHeld }))) return false
    // all are ticked at first, also what the factory has
    const missing = products.filter(({ productStatus }) =>
      productStates.is(productStatus, 'waiting', 'sent', 'reworked'),
    )
    return step !== 'take' || byMenu || !missing.length || ask(`${withStates(missing)}，尚未到店。仍要取件吗？`)
  }

  async function sendOut(wish: Move) {
    const choice = rules.asksFactory ? await chooseFactory() : {}
    if (!choice || !(await mayGoOn(wish))) return
    void list.reload() // so that the states beside the question are those that it is about
    if (!(await maySendOut(wish.products.map(({ id }) => id)))) return
    await move({ ...wish, factoryId: choice.factory?.id })
  }

  const mail = (wish: Move) =>
    askForText({
      title: '提示',
      label: '添加邮寄单号',
      emptyText: '请填写邮寄单号',
      first: wish.byMenu ? wish.products[0]?.postNumber : '',
      save: (postNumber) => move({ ...wish, postNumber }, { tells: rules.tellsOfMail }),
    })

  function rework(wish: Move) {
    const { products } = wish
    const mark = () => move({ ...wish, byMenu: false })
    const unrecorded = products.filter((product) => isDone(product, 'rework') || !recorded.has(product.id))
    if (!unrecorded.length) return mark()
    return askForRework({
      row,
      products: unrecorded,
      asksDuty: rules.asksDuty,
      mark() {
        for (const { id } of products) recorded.add(id)
        return mark()
      },
    })
  }

  async function advance(wish: Move) {
    if (wish.step === 'send') return sendOut(wish)
    if (!(await mayGoOn(wish))) return
    if (wish.step === 'mail') await mail(wish)
    else if (wish.step === 'rework') await rework(wish)
    else await move(wish)
  }

  async function takeBack(wish: Move) {
    // nothing follows the pickup
    if (wish.step === 'take' || (await ask('重置此状态，会清空后续已完成状态，请谨慎重置?'))) await move(wish)
  }

  /** One at a time: each step is judged by what the one before has left. */
  const run = once()((wish: Move) => whileBusy(() => (wish.done ? advance(wish) : takeBack(wish))))

  const isBlocked = (step: Step, products = ticked.value) =>
    products.some((product) => rivals[step] && isDone(product, rivals[step]))

  function showStepMenu(event: MouseEvent, step: Step, product: Product) {
    if (isBlocked(step, [product])) return void toast.info(step === 'mail' ? `${subject}已到店` : '产品已邮寄')
    const entries = progressSteps[step].states.entries.map(({ code, text }) => ({
      text,
      run: () => run({ step, done: code === '1', products: [product], byMenu: true }),
    }))
    showMenu(event, entries)
  }

  const factoryMenu = useFactoryMenu(reload)
  const logged = { ...row, orderNum: row[rules.loggedNumber] ?? row.orderNum }

  return {
    list,
    ticked,
    isMoving,
    isBlocked,
    moveTicked: (step: Step) => run({ step, done: true, products: ticked.value }),
    showStepMenu,
    mayChangeFactory: factoryMenu.isOffered,
    showFactoryMenu: (event: MouseEvent, product: Product) => factoryMenu.show(event, product, logged),
  }
}
