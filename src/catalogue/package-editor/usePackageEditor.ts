import type { FormInstance } from 'element-plus'
import { computed, nextTick, ref, shallowRef, type Ref } from 'vue'
import { loadPackage } from '@/common/packageRounds'
import { signedInUser } from '@/common/session'
import { loadOwnStores, type OwnStore } from '@/common/stores'
import { hasAllFiles, sendChange, withoutUntold } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { mapData, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { completePackage, type PackageForm, type StoredPackage } from '../package'
import { takeInPackageChanges, useNewPackage } from '../package-fields/packageChanges'
import { untoldOf } from '../package-fields/relatedPackages'
import { usePackageRoute } from '../package-fields/usePackageRoute'
import { addPackage, editPackage, loadDraft, loadPackagesNamed, saveDraft } from './packageEditor.api'
import { blankPackage, toForm } from './packageForm'
import { useServiceTypes } from './useServiceTypes'

/** The name of the user's store that a package belongs to. */
function useStoreName(ownerId: () => number | '' | undefined) {
  const user = signedInUser()
  const stores = shallowRef<OwnStore[]>([user])
  async function load() {
    const result = await loadOwnStores(user.clerkId)
    if (result.ok) stores.value = result.data ?? []
  }
  void load()
  return computed(() => stores.value.find(({ storeId }) => storeId === (ownerId() || user.storeId))?.storeName)
}

export function usePackageEditor(control: Ref<FormInstance | null>) {
  const { editId, isCopy, title, leave } = usePackageRoute()

  const form = ref(blankPackage())
  const loading = ref(false)
  /** A package that can't be read must not be saved over with a blank form. */
  const failed = ref(false)

  let kept = JSON.stringify(form.value)
  const isChanged = () => JSON.stringify(form.value) !== kept
  async function show(next: PackageForm) {
    form.value = next
    kept = JSON.stringify(next)
    await nextTick()
    control.value?.clearValidate()
  }

  const shown = (found: CallResult<Partial<PackageForm> | null>) => mapData(found, (stored) => stored && toForm(stored))
  let untold = {}
  async function readPackage(id: number) {
    const found = await loadPackage<StoredPackage>(id)
    if (found.ok) untold = untoldOf(blankPackage(), found.data ?? {})
    return shown(found)
  }
  const readDraft = async () => shown(await loadDraft())

  async function open() {
    loading.value = true
    failed.value = false
    const result = await (editId ? readPackage(editId) : readDraft())
    loading.value = false
    failed.value = !result.ok || (editId !== undefined && !result.data)
    if (result.ok && result.data) await show(result.data)
  }
  void open()

  const serviceTypes = useServiceTypes(form)
  const storeName = useStoreName(() => form.value.storeId)

  const saving = ref(false)
  const submit = once(saving)(async () => {
    if (!(await hasAllFiles(() => control.value))) return
    if (!form.value.imgUrls.length) return void toast.error('展示型图片（或图表）不能为空')
    await save()
  })

  const complete = (isNew: boolean) =>
    completePackage(form.value, { storeId: signedInUser().storeId, serviceTypes: serviceTypes.list.rows, isNew })

  async function change(id: number) {
    const taken = await takeInPackageChanges({
      was: JSON.parse(kept) as PackageForm,
      mine: form.value,
      read: () => readPackage(id),
      contents: ['seryGrowScenics', 'seryGrowProducts', 'seryGrowServiceProducts'],
    })
    if (!taken) return undefined
    form.value = taken.mine
    kept = JSON.stringify(taken.was)
    return sendChange(editPackage({ ...withoutUntold(complete(false), untold), id }))
  }

  const sendNew = useNewPackage<PackageForm>(loadPackagesNamed)
  const newPackage = {
    add: () => addPackage(complete(true)),
    edit: (id: number) => editPackage({ ...complete(true), id }),
  }

  async function save() {
    const isValid = await control.value?.validate().catch(() => false)
    if (!isValid) return void toast.warning('请填写完整基本信息')
    const result = await (editId && !isCopy ? change(editId) : sendNew(form.value, newPackage))
    if (!result?.ok) return
    if (result.msg) toast.success(result.msg)
    await show(editId ? form.value : blankPackage())
    if (!editId) await keepDraft() // the next one starts blank
    await leave()
  }

  /** What is typed into a new package is kept as its draft. */
  async function keepDraft() {
    const draft = JSON.stringify(form.value)
    const { ok } = await saveDraft(form.value)
    if (ok) kept = draft
    return ok
  }
  useUnsavedWork(isChanged, { keep: editId ? undefined : keepDraft })

  return {
    title,
    form,
    loading,
    /** There is no package to edit. */
    failed: computed(() => failed.value && editId !== undefined),
    open,
    storeName,
    serviceTypes,
    saving,
    submit,
  }
}
