import { computed, reactive, ref } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { hasAllFiles } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { paths } from '../paths'
import type { Editable, EditorKind } from './editorKind'
import { useActivitySaving } from './useActivitySaving'
import { useOpenedActivity } from './useOpenedActivity'

/** A refusal of the whole form, where the eyes are. */
const tellLoudly = (text: string) => toast.error(text, { showClose: true, offset: window.innerHeight / 2 - 100 })

/** An activity that is edited whole: it loads with its link, and goes back with all that the service sent. */
export function useActivityEditor<Form extends Editable>(kind: EditorKind<Form>) {
  const router = useRouter()
  const { path } = useRoute()
  const tellFault = kind.isQuiet ? toast.error : tellLoudly
  const saving = ref(false)
  const opened = useOpenedActivity(kind, saving)
  const { form, control, loading, isNew } = opened
  const { sent, send, findAdded } = useActivitySaving(kind, opened)

  /** Looks at the rules of the fields; the first that isn't met is told beside the others. */
  async function isSound({ quiet = kind.isQuiet } = {}) {
    if (!(await hasAllFiles(() => control.value?.$el)) || loading.value) return false
    const faults = await control.value?.validate().then(
      () => undefined,
      (fields: Record<string, { message?: string }[]>) => fields,
    )
    const [first] = Object.values(faults ?? {})
    if (first && !quiet) tellFault(first[0]?.message ?? '请补全信息')
    return !faults
  }

  async function checkAndSend() {
    if (!(await isSound())) return false
    const fault = kind.check(form.value)
    if (fault) tellFault(fault)
    if (fault) return false
    const result = await send()
    if (!result.ok && result.msg) tellFault(result.msg)
    if (!result.ok) return false
    toast.success('保存成功')
    opened.show({ ...form.value, id: result.data?.id ?? form.value.id })
    return true
  }

  async function saveOnce() {
    if (saving.value || loading.value) return false
    saving.value = true
    return checkAndSend().finally(() => (saving.value = false))
  }

  /** For the list, unless the user has gone on elsewhere while it was saved; what is opened next begins anew. */
  async function leave() {
    opened.forget()
    if (router.currentRoute.value.path === path) await router.push(paths.activities)
  }

  return reactive({
    form,
    hold: opened.hold,
    rules: computed(() => (typeof kind.rules === 'function' ? kind.rules(form.value) : kind.rules)),
    loading,
    failed: opened.failed,
    saving,
    saveText: opened.saveText,
    sent,
    changes: opened.changes,
    open: opened.open,
    isSound,
    fill: opened.fill,
    async save() {
      if (await saveOnce()) await leave()
    },
    /** Saves and goes on with the same activity, unless nobody can say which it is. */
    async saveAndStay() {
      const isSaved = await saveOnce()
      if (!isSaved || !isNew.value) return isSaved
      const id = form.value.id ?? (await findAdded())
      await (id ? opened.goOnWith(id) : leave())
      return true
    },
  })
}
