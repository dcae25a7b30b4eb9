import { nextTick, ref, shallowRef, type Ref } from 'vue'
import { useRoute, useRouter, type LocationQuery } from 'vue-router'
import { useFormControl, useLatest, useLink } from '@/core/blocks'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { mayCloseTabs, useUnsavedWork } from '@/core/unsavedWork'
import type { Editable, EditorKind } from './editorKind'

/** The activity that the page's link leads to, in a form. What was typed stays until the user gives it up. */
export function useOpenedActivity<Form extends Editable>(kind: EditorKind<Form>, saving: Ref<boolean>) {
  const router = useRouter()
  const { path, name } = useRoute()
  const form = ref(kind.blank()) as Ref<Form>
  const { control, hold } = useFormControl()
  const loading = ref(true)
  const failed = ref(false)

  /** The activity as the service had it when it was shown. */
  const stored = shallowRef(kind.blank()) as Ref<Form>
  let untouched = ''
  const isChanged = () => !loading.value && !failed.value && JSON.stringify(form.value) !== untouched
  useUnsavedWork(isChanged)

  function show(next: Form, asStored = next) {
    stored.value = copyOf(asStored)
    form.value = next
    untouched = JSON.stringify(next)
    void nextTick(() => control.value?.clearValidate())
  }

  const latest = useLatest()
  let shown: LocationQuery | undefined
  /** How often another activity has taken the form: its fields begin anew each time, and what they were uploading ends. */
  const changes = ref(0)
  const isNew = ref(true)
  /** Whoever comes from an order makes something for it, even if it is there already. */
  const saveText = ref('立即创建')
  async function open(query = shown ?? {}) {
    shown = query
    const id = query[kind.idKey]
    isNew.value = !id
    saveText.value = id && !query.orderId ? '立即保存' : '立即创建'
    loading.value = true
    failed.value = false
    const result = await latest(id ? kind.read(String(id), query) : kind.begin(query))
    if (!result) return
    loading.value = false
    failed.value = !result.ok
    if (!result.ok) return
    const asStored = copyOf(result.data)
    kind.opened?.(result.data, query)
    if (untouched) changes.value++
    show(result.data, asStored)
  }

  /** The form stays as it was left, but for what colleagues have changed while nothing was typed. */
  async function refresh() {
    const isLeftAlone = () => !loading.value && !failed.value && !saving.value && !isChanged()
    if (isNew.value || !isLeftAlone()) return
    const result = await latest(kind.read(String(form.value.id), stored.value))
    if (!result?.ok || !isLeftAlone()) return
    const asStored = copyOf(result.data)
    if (isEqual(asStored, stored.value)) return
    kind.opened?.(result.data, shown ?? {})
    show(result.data, asStored)
  }

  useLink(
    async (query) => {
      if (isEqual(query, shown)) return refresh()
      if (!shown || (await mayCloseTabs([String(name)]))) return open(query)
      await router.replace({ path, query: shown })
    },
    () => (shown ? refresh() : open(router.currentRoute.value.query)),
  )

  return {
    form,
    control,
    hold,
    loading,
    failed,
    stored,
    changes,
    isNew,
    saveText,
    open,
    show,
    /** What the program finds out once the form is shown is no change of it. */
    fill(fields: Partial<Form>) {
      Object.assign(form.value, fields)
      untouched = JSON.stringify({ ...(JSON.parse(untouched) as Form), ...fields })
    },
    /** The new activity exists: further saves change it, and whoever begins a new one again gets another. */
    async goOnWith(id = form.value.id) {
      isNew.value = false
      saveText.value = '立即保存'
      if (!id) return
      form.value = { ...form.value, id }
      shown = { ...shown, [kind.idKey]: String(id) }
      if (router.currentRoute.value.path === path) await router.replace({ path, query: shown })
    },
    /** What is opened next begins anew, even by the same link. */
    forget() {
      shown = undefined
    },
  }
}
