import type { FormInstance } from 'element-plus'
import { computed, ref, type Ref } from 'vue'
import { hasAllFiles, sendChange, useLatest, useList, withoutUntold } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { mapData } from '@/core/request'
import { isDepositTooHigh } from '../package-fields/basicRules'
import { takeInPackageChanges, useNewPackage } from '../package-fields/packageChanges'
import { untoldOf } from '../package-fields/relatedPackages'
import { usePackageRoute } from '../package-fields/usePackageRoute'
import {
  blankPackage,
  completePackage,
  hasProductsPerSpot,
  isForPackages,
  removedProducts,
  toForm,
  type FlatForm,
} from './flatPackage'
import {
  addPackage,
  editPackage,
  loadDraft,
  loadFlatPackage,
  loadPackagesNamed,
  loadPriceKinds,
  loadUsualPictures,
  type PriceKind,
} from './flatPackageEditor.api'
import { useKeptDraft } from './useKeptDraft'

const isBlank = (value: unknown) => String(value ?? '').trim() === ''

/** Tells why a package can't be saved yet; true when it can. */
function isComplete(form: FlatForm) {
  if (isDepositTooHigh(form)) return void toast.error('预定金额不能大于套系金额')
  if (!form.imgUrls.length) return void toast.error('展示型图片(或图表)不能为空!')
  const needed = [
    [form.seryTypeId, '请选择套系类型'],
    [form.seryName, '请输入套系名称'],
    [form.seryPrice, '请输入套系价格'],
    [form.advanceAmount, '请输入预付定金'],
  ] as const
  const missing = needed.find(([value]) => isBlank(value))
  if (missing) return void toast.warning(missing[1])
  if (!form.sorvaneSeryScenics.length) return void toast.error('请添加拍摄次数再进行保存!')
  return true
}

export function useFlatPackageEditor(control: Ref<FormInstance | null>) {
  const { editId, isCopy, title, leave } = usePackageRoute()
  const isDrafted = editId === undefined

  const kinds = useList(loadPriceKinds)
  const kindId = ref<number>()
  const kind = computed(() => kinds.rows.find(({ id }) => id === kindId.value))
  const form = ref(blankPackage())
  /** The package knows how it holds its products, also when its kind is gone. */
  const isPerSpot = computed(() => hasProductsPerSpot(kind.value ?? form.value))
  const offeredKinds = computed(() =>
    kinds.rows.filter((other) => isForPackages(other) && (isDrafted || hasProductsPerSpot(other) === isPerSpot.value)),
  )

  const draft = useKeptDraft(computed(() => kind.value && JSON.stringify(completePackage(form.value, kind.value))))
  let was = blankPackage()
  function show(next: FlatForm, ofKind: PriceKind | undefined) {
    was = JSON.parse(JSON.stringify(next)) as FlatForm
    form.value = next
    kindId.value = ofKind?.id
    draft.noteShown()
    setTimeout(() => control.value?.clearValidate()) // selects judge their new values first
  }

  const loading = ref(false)
  /** There is nothing to edit. */
  const failed = ref<boolean | string>(false)
  async function open() {
    loading.value = true
    failed.value = false
    await kinds.reload()
    failed.value = kinds.failed || (editId !== undefined && !(await openPackage(editId)))
    loading.value = false
  }
  void open()

  const kindOf = ({ parentTypeCode }: Pick<FlatForm, 'parentTypeCode'>) =>
    kinds.rows.find(({ dictCode }) => dictCode === parentTypeCode)
  let untold = {}
  const readPackage = async (id: number) =>
    mapData(await loadFlatPackage(id), (found) => {
      untold = untoldOf(blankPackage(), found)
      return toForm(found, kindOf(found))
    })

  async function openPackage(id: number) {
    const result = await readPackage(id)
    if (result.ok) show(result.data, kindOf(result.data))
    return result.ok
  }

  async function chooseKind(id: number) {
    const next = kinds.rows.find((other) => other.id === id)!
    if (isDrafted) return openDraft(next)
    kindId.value = next.id
    form.value.seryTypeId = '' // it belongs to the former kind
  }

  const latest = useLatest()
  /** Each service kind has a draft of its own, which several price kinds may share. */
  async function openDraft(next: PriceKind) {
    loading.value = true
    const result = await latest(draft.settled().then(() => readDraft(next)))
    if (!result) return
    const stored = result.ok ? result.data : null
    const opened = toForm(stored ?? { ...form.value, sorvaneSeryScenics: [], productList: [] }, next)
    if (!next.dicts.some(({ id }) => id === opened.seryTypeId)) opened.seryTypeId = ''
    draft.noteRead(result.ok)
    show(opened, next)
    loading.value = false
  }

  const saving = ref(false)
  const submit = once(saving)(async () => {
    const { value } = form
    const isShown = () => form.value === value && !loading.value
    if (!(await hasAllFiles(() => control.value)) || !isShown()) return
    if (!kind.value) return void toast.warning('请选择套系类型')
    if (isComplete(form.value) && (await save(kind.value))) await leave()
  })

  /** True when the editor has nothing left to do. */
  async function save(ofKind: PriceKind) {
    const result = await (isDrafted || isCopy ? sendNew(form.value, newPackage(ofKind)) : change(editId, ofKind))
    if (!result?.ok) return false
    if (result.msg) toast.success(result.msg)
    show(isDrafted ? toForm({}, ofKind) : form.value, kind.value)
    return draft.write(completePackage(form.value, ofKind))
  }

  const sendNew = useNewPackage<FlatForm>(loadPackagesNamed)
  function newPackage(ofKind: PriceKind) {
    const complete = completePackage(form.value, ofKind)
    // a new package has lost none of its products, whatever the one that it was copied from has
    const copied = { ...complete, seryRelations: [], delServiceIds: [] }
    return {
      // a new package names its price kind by id here, a stored one by service kind
      add: () => addPackage(isCopy ? { ...copied, id: '' } : { ...complete, seryId: ofKind.id }),
      edit: (id: number) => editPackage({ ...copied, id, seryId: ofKind.orderType }),
      change: (id: number) =>
        editPackage({
          ...withoutUntold(copied, untold),
          id,
          seryId: ofKind.orderType,
          delServiceIds: isPerSpot.value ? [] : removedProducts(was, form.value),
        }),
    }
  }

  async function change(id: number, { dictCode: parentTypeCode }: PriceKind) {
    const taken = await takeInPackageChanges({
      was,
      mine: { ...form.value, parentTypeCode },
      read: () => readPackage(id),
      contents: [
        'parentTypeCode',
        'seryTypeId',
        'sorvaneSeryScenics',
        'productList',
        'price',
        'originalPhotoNum',
        'refinedNum',
        'bottomEntryNum',
        'entryNum',
      ],
    })
    const ofKind = taken && kindOf(taken.mine)
    if (!ofKind) return undefined
    was = taken.was
    form.value = taken.mine
    kindId.value = ofKind.id
    return sendChange(newPackage(ofKind).change(id))
  }

  return {
    title,
    form,
    loading,
    failed,
    open,
    kinds,
    kind,
    offeredKinds,
    chooseKind,
    saving,
    submit,
  }
}

/** A draft without pictures of its own shows the usual ones. */
async function readDraft({ orderType }: PriceKind) {
  const result = await loadDraft(orderType)
  if (!result.ok || !result.data || result.data.imgUrls?.length) return result
  const pictures = await loadUsualPictures()
  return { ...result, data: { ...result.data, imgUrls: (pictures.ok && pictures.data) || [] } }
}
