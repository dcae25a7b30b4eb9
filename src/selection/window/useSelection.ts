import { computed, ref, shallowRef, watch } from 'vue'
import { fileKeyOf, type Marks, type Photo } from '@/common/photos'
import { useLatest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import { whenOutdated, type CallResult } from '@/core/request'
import { loadSelectionProducts, type SelectionProduct } from '../selectionProducts'
import type { WindowAddress } from './address'
import { useBigView } from './big-view/useBigView'
import { useComparison } from './comparison/useComparison'
import { quiet, tellFailure } from './selection.api'
import { useShownList, type Prepare } from './useShownList'
import { belongs, keyOfView } from './views'

interface Change {
  photos: readonly Photo[]
  /** Leaves out those that need no change. */
  concerns?: (photo: Photo) => boolean
  ask?: (photos: readonly Photo[]) => Promise<boolean>
  /** A request for each kind among them. */
  send: (photos: Photo[]) => Partial<Record<Photo['kind'], Promise<CallResult<unknown>>>>
  /** A photo as it is afterwards; undefined takes it out of the view and out of the marks. */
  apply: (photo: Photo) => Photo | undefined
  waitText?: string
  /** The service's own words unless given. */
  okText?: string
  /** Runs when anything has changed. */
  after?: () => unknown
}

/** All that the parts of the selection window share. */
export function useSelection(address: WindowAddress, { prepare }: { prepare?: Prepare } = {}) {
  const round = { orderId: idFrom(address.orderId), growNum: Number(address.growNum) }
  const list = useShownList(round, address.selectImgStatus, prepare)
  const { view, shown, isUnsure } = list

  const made = shallowRef<{ in: string; marks: Marks }>()
  /** They outlive reloads, but hold only in the view in which they were made: in another one, nobody would see them all. */
  const marks = computed<Marks>({
    get: () => (made.value?.in === keyOfView(view.value) ? made.value.marks : new Set<string>()),
    set: (now) => (made.value = { in: keyOfView(view.value), marks: now }),
  })
  const marked = computed(() => shown.value.filter(({ key }) => marks.value.has(key)))
  const comparison = useComparison(shown)
  const bigView = useBigView(shown, marks)
  /** What an action takes: one photo where only that is seen, whatever is marked behind it. */
  const chosen = computed(() => {
    if (comparison.isOpen.value) return comparison.clicked.value
    return bigView.photo.value ? [bigView.photo.value] : marked.value
  })
  /** The customer sees no small pictures until the salesperson shows them. */
  const showsPictures = ref(false)

  const products = shallowRef<SelectionProduct[]>([])
  const latestProducts = useLatest()
  async function loadProducts() {
    const result = await latestProducts(loadSelectionProducts(round, quiet))
    if (!result) return
    if (result.ok && result.data?.length) products.value = result.data
    else if (result.ok) toast.error(result.msg || '该订单没有可选的产品')
    else if (result.why === 'failed') isUnsure.value = true
    else tellFailure(result)
  }
  watch(isUnsure, (unsure) => unsure || void loadProducts())

  async function start() {
    if (!(await list.start())) return false
    void loadProducts()
    return true
  }
  const reload = () => Promise.all([list.refresh(), loadProducts()])
  whenOutdated(reload)

  const isChanging = ref(false)
  /** Set while the service is at a change; the window takes no input meanwhile. */
  const waitText = ref<string>()

  /** The only way to change photos. A change shows once the service has confirmed it. True when all of it is done. */
  async function change(what: Change) {
    if (isChanging.value || !what.photos.length) return false
    isChanging.value = true
    try {
      if (what.ask && !(await what.ask(what.photos))) return false
      waitText.value = what.waitText ?? '正在保存...'
      return await carryOut(what)
    } finally {
      isChanging.value = false
      waitText.value = undefined
    }
  }

  async function carryOut({ photos, concerns = () => true, send, apply, okText, after }: Change) {
    // only the list can tell whether a change without an answer has arrived
    if (isUnsure.value) await list.makeSure()
    if (isUnsure.value) {
      toast.error('网络连接失败，请检查网络后重试')
      return false
    }
    const keys = new Set(photos.map(({ key }) => key))
    const open = shown.value.filter((photo) => keys.has(photo.key) && concerns(photo))
    if (!open.length) {
      const files = new Set(photos.map(fileKeyOf))
      const isCorrected = shown.value.some((photo) => files.has(fileKeyOf(photo)) && !keys.has(photo.key))
      if (isCorrected) toast.warning('所选照片已被同事更新，请重新选择')
      else toast.info('已经保存，无需重复操作')
      return !isCorrected
    }

    const sent = send(open)
    const [img, video] = await Promise.all([sent.img, sent.video])
    const replies = { img, video }
    const results = Object.values(replies).filter((result) => result !== undefined)
    const done = open.filter(({ kind }) => replies[kind]?.ok)
    if (results.some((result) => !result.ok && result.why === 'failed')) isUnsure.value = true
    if (!done.length) return false

    applyTo(done, apply)
    if (done.length === open.length) toast.success(okText ?? (results[0]!.msg || '操作成功'))
    after?.()
    void reload()
    return done.length === open.length
  }

  function applyTo(photos: readonly Photo[], apply: Change['apply']) {
    const keys = new Set(photos.map(({ key }) => key))
    const left = new Set(marks.value)
    shown.value = shown.value.flatMap((photo) => {
      if (!keys.has(photo.key)) return photo
      const changed = apply(photo)
      if (!changed) left.delete(photo.key)
      return changed && belongs(view.value, changed) ? changed : []
    })
    marks.value = left
  }

  return {
    ...list,
    round,
    marks,
    marked,
    chosen,
    showsPictures,
    products,
    comparison,
    bigView,
    isChanging,
    waitText,
    start,
    reload,
    change,
  }
}

export type Selection = ReturnType<typeof useSelection>
