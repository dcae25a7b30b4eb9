import type { FormRules } from 'element-plus'
import { computed, nextTick, reactive, ref, type Ref } from 'vue'
import { useRoute, useRouter, type LocationQuery } from 'vue-router'
import { sendChange, takeInChanges, useFormControl, useLatest, useLink, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { mapData, notSent, type CallResult } from '@/core/request'
import { mayCloseTabs, useUnsavedWork } from '@/core/unsavedWork'
import { copyOf } from '@/core/helpers/copyOf'
import { loadActivities } from '../activities/activityList.api'
import { paths } from '../paths'

/** What the editor knows of every activity. */
interface Editable {
  id?: number
  activityType: number | string
  shareTitle: string
  bgmType: number | string
  backgroundMusic: string
}

/** In what the editor of one kind of activity differs from the others. */
export interface EditorKind<Form extends Editable> {
  /** The query's name for the activity to edit. */
  idKey: 'id' | 'activityId'
  blank: () => Form
  read: (id: string) => Promise<CallResult<Form>>
  /** What a new activity begins with. */
  begin: (query: LocationQuery) => Promise<CallResult<Form>>
  /** The link may say more than which activity is meant. */
  opened?: (form: Form, query: LocationQuery) => void
  rules: FormRules | ((form: Form) => FormRules)
  /** Why the form can't be saved once its rules are met. */
  check: (form: Form) => string | undefined
  /** The form as it is sent, where that isn't the form itself. */
  toSend?: (form: Form) => object
  /** Answers with the activity's id, where the service tells it. */
  send: (sent: object) => Promise<CallResult<{ id?: number } | null>>
  /** Faults of fields are told there alone. */
  isQuiet?: boolean
}

/** A refusal of the whole form, where the eyes are. */
const tellLoudly = (text: string) => toast.error(text, { showClose: true, offset: window.innerHeight / 2 - 100 })

const labels = {
  shareTitle: '分享标题',
  shareIco: '分享封面',
  storeName: '门店名称',
  storeAddress: '门店地址',
  storePhone: '门店电话',
  bannerInfos: '图片',
  bannerUrl: '图片',
  friendRightsList: '阶梯权益',
  activityStime: '活动时间',
  activityEtime: '活动时间',
  backgroundMusic: '背景音乐',
  luckBagRightsUrl: '福袋权益',
  activityRuleEntity: '阶梯价格',
  activityText: '活动描述',
}

/** An activity that is edited whole: it loads with its link, and goes back with all that the service sent. */
export function useActivityEditor<Form extends Editable>(kind: EditorKind<Form>) {
  const router = useRouter()
  const { path, name } = useRoute()
  const tellFault = kind.isQuiet ? toast.error : tellLoudly
  const form = ref(kind.blank()) as Ref<Form>
  const { control, hold } = useFormControl()
  const loading = ref(true)
  const failed = ref(false)
  const saving = ref(false)

  let was = kind.blank()
  let untouched = ''
  const isChanged = () => !loading.value && !failed.value && JSON.stringify(form.value) !== untouched
  useUnsavedWork(isChanged)

  function show(next: Form, stored = next) {
    was = copyOf(stored)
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
    const result = await latest(id ? kind.read(String(id)) : kind.begin(query))
    if (!result) return
    loading.value = false
    failed.value = !result.ok
    if (!result.ok) return
    const stored = copyOf(result.data)
    kind.opened?.(result.data, query)
    if (untouched) changes.value++
    show(result.data, stored)
  }

  /** It stays as it was left, but for what colleagues have changed while nothing was typed. */
  async function refresh() {
    const isLeftAlone = () => !loading.value && !failed.value && !saving.value && !isChanged()
    if (isNew.value || !isLeftAlone()) return
    const result = await latest(kind.read(String(form.value.id)))
    if (!result?.ok || !isLeftAlone()) return
    const stored = copyOf(result.data)
    if (isEqual(stored, was)) return
    kind.opened?.(result.data, shown ?? {})
    show(result.data, stored)
  }

  useLink(
    async (query) => {
      if (isEqual(query, shown)) return refresh()
      if (!shown || (await mayCloseTabs([String(name)]))) return open(query)
      await router.replace({ path, query: shown })
    },
    () => (shown ? refresh() : open(router.currentRoute.value.query)),
  )

  /** Looks at the rules of the fields; the first that isn't met is told beside the others. */
  async function isSound({ quiet = kind.isQuiet } = {}) {
    const faults = await control.value?.validate().then(
      () => undefined,
      (fields: Record<string, { message?: string }[]>) => fields,
    )
    const [first] = Object.values(faults ?? {})
    if (first && !quiet) tellFault(first[0]?.message ?? '请补全信息')
    return !faults
  }

  const sent = computed(() => {
    const { bgmType, backgroundMusic } = form.value
    const backgroundMusicModel = bgmType && backgroundMusic ? [bgmType, backgroundMusic] : []
    return { ...form.value, ...kind.toSend?.(form.value), backgroundMusicModel }
  })

  /** A save without an answer is known by the title among the store's activities. */
  const single = useSingleSave<
    Form,
    { id?: number } | null,
    { id: number } & Pick<Editable, 'shareTitle' | 'activityType'>
  >({
    async load({ shareTitle }) {
      const query = { shareTitle, clerkIdList: [], dateType: '' as const, startTime: '', endTime: '' }
      const page = { activityTypeList: [], activityStatus: [], pageNumber: 1, pageSize: 100 }
      return mapData(await loadActivities({ ...query, ...page }), ({ content }) => content)
    },
    idOf: ({ id }) => id,
    isSame: (row, wanted) =>
      row.shareTitle === wanted.shareTitle && String(row.activityType) === String(wanted.activityType),
    answerOf: (row) => row,
  })

  /** The new activity exists: further saves change it, and whoever begins a new one again gets another. */
  async function goOnWith(id = form.value.id) {
    isNew.value = false
    saveText.value = '立即保存'
    if (!id) return
    form.value = { ...form.value, id }
    shown = { ...shown, [kind.idKey]: String(id) }
    if (router.currentRoute.value.path === path) await router.replace({ path, query: shown })
  }

  /** What was typed while the answer was missing is a change of the activity that was saved. */
  async function changeAdded(id: number | undefined) {
    if (!id) return undefined
    const stored = await kind.read(String(id))
    if (!stored.ok) return notSent
    was = stored.data
    await goOnWith(id)
    return changeForm()
  }
  const addForm = () =>
    single.save(copyOf(form.value), () => kind.send(sent.value), {
      follow: ({ data, row }) => changeAdded(data?.id ?? row?.id),
    })

  async function changeForm() {
    const read = () => kind.read(String(form.value.id))
    const merged = await takeInChanges({ was, mine: copyOf(form.value), read, labels })
    if (!merged) return notSent
    ;({ was } = merged)
    form.value = merged.mine
    return sendChange(kind.send(sent.value))
  }

  async function send() {
    if (!(await isSound())) return false
    const fault = kind.check(form.value)
    if (fault) tellFault(fault)
    if (fault) return false
    const result = await (isNew.value ? addForm() : changeForm())
    if (!result.ok && result.msg) tellFault(result.msg)
    if (!result.ok) return false
    toast.success('保存成功')
    const id = result.data?.id ?? form.value.id
    show({ ...form.value, id })
    return true
  }

  async function saveOnce() {
    if (saving.value || loading.value) return false
    saving.value = true
    return send().finally(() => (saving.value = false))
  }

  return reactive({
    form,
    hold,
    rules: computed(() => (typeof kind.rules === 'function' ? kind.rules(form.value) : kind.rules)),
    loading,
    failed,
    saving,
    saveText,
    sent,
    changes,
    open,
    isSound,
    /** What the program finds out once the form is shown is no change of it. */
    fill(fields: Partial<Form>) {
      Object.assign(form.value, fields)
      untouched = JSON.stringify({ ...(JSON.parse(untouched) as Form), ...fields })
    },
    /** Saves and leaves for the list; what is opened next begins anew. */
    async save() {
      if (!(await saveOnce())) return
      shown = undefined
      await router.push(paths.activities)
    },
    /** Saves and goes on with the same activity. */
    async saveAndStay() {
      const isSaved = await saveOnce()
      if (isSaved && isNew.value) await goOnWith()
      return isSaved
    },
  })
}
