import type { FormInstance, FormRules } from 'element-plus'
import { computed, nextTick, reactive, ref, type Ref } from 'vue'
import { useRoute, useRouter, type LocationQuery } from 'vue-router'
import { takeInChanges, sendChange, useLatest, useLink, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { callApi, get, mapData, post, requestOpenPlatform, type CallResult } from '@/core/request'
import { mayCloseTabs, useUnsavedWork } from '@/core/unsavedWork'
import { loadActivities } from '../activities/activityList.api'
import { paths } from '../paths'
import { begunWith, toForm, type ActivityForm } from './activityForm'

/** In what the editor of one kind of activity differs from the others. */
export interface EditorKind<Form extends ActivityForm> {
  /** The query's name for the activity to edit. */
  idKey: 'id' | 'activityId'
  /** Where it is read, by its id; where the last one of the kind is; where it is saved. */
  calls: { record: string; last: string; save: string }
  blank: () => Form
  /** What a new activity doesn't take over from the last one. */
  ownFields?: (keyof Form)[]
  /** Of an activity without one. */
  colour: string
  rules: FormRules
  /** Why the form can't be saved once its rules are met. */
  check: (form: Form) => string | undefined
  /** The form as it is sent, where that isn't the form itself. */
  toSend?: (form: Form) => Form
  /** The reply codes that mean success. */
  okCode: number | number[]
  /** Faults are told at their fields alone. */
  isQuiet?: boolean
  /** A new activity, or one that was read, is about to be shown for this query. */
  opened?: (form: Form, query: LocationQuery) => void
}

/** A refusal of the whole form, where the eyes are. */
const tellFault = (text: string) => toast.error(text, { showClose: true, offset: window.innerHeight / 2 - 100 })

const labels = {
  shareTitle: '分享标题',
  shareIco: '分享封面',
  storeName: '门店名称',
  storeAddress: '门店地址',
  storePhone: '门店电话',
  bannerInfos: '图片',
  friendRightsList: '阶梯权益',
  activityStime: '活动时间',
  activityEtime: '活动时间',
  backgroundMusic: '背景音乐',
  luckBagRightsUrl: '福袋权益',
}

/** An activity that is edited whole: it loads with its link, and goes back with all that the service sent. */
export function useActivityEditor<Form extends ActivityForm>(kind: EditorKind<Form>) {
  const router = useRouter()
  const { path, name } = useRoute()
  const form = ref(kind.blank()) as Ref<Form>
  const control = ref<FormInstance>()
  const loading = ref(true)
  const failed = ref(false)
  const saving = ref(false)

  let was = kind.blank()
  let untouched = ''
  const isChanged = () => !loading.value && JSON.stringify(form.value) !== untouched
  useUnsavedWork(isChanged)

  function show(next: Form) {
    was = structuredClone(next)
    form.value = next
    untouched = JSON.stringify(next)
    void nextTick(() => control.value?.clearValidate())
  }

  const okCode = [0, 1]
  const read = (id: unknown) =>
    callApi<Partial<Form> | null>(requestOpenPlatform, get(kind.calls.record + String(id)), { okCode })
  const readForm = async (id: unknown) =>
    mapData(await read(id), (loaded) => toForm(loaded as Partial<Form> | null, kind.blank(), kind.colour))
  const beginAnew = async (): Promise<CallResult<Form>> => {
    const last = await callApi<Partial<Form> | null>(requestOpenPlatform, get(kind.calls.last), { okCode, quiet: true })
    const data = last.ok ? (last.data as Partial<Form> | null) : null
    return { ok: true, msg: '', data: begunWith(data, kind.blank(), kind.colour, kind.ownFields ?? []) }
  }

  const latest = useLatest()
  let shown: LocationQuery | undefined
  const isNew = ref(true)
  async function open(query = shown ?? {}) {
    shown = query
    const id = query[kind.idKey]
    isNew.value = !id
    loading.value = true
    failed.value = false
    const result = await latest(id ? readForm(id) : beginAnew())
    if (!result) return
    loading.value = false
    failed.value = !result.ok
    if (!result.ok) return
    kind.opened?.(result.data, query)
    show(result.data)
  }

  useLink(async (query) => {
    if (isEqual(query, shown)) return
    if (!shown || (await mayCloseTabs([String(name)]))) return open(query)
    await router.replace({ path, query: shown })
  })

  /** Looks at the rules of the fields; the first that isn't met is told beside the others. */
  async function isSound() {
    const faults = await control.value?.validate().then(
      () => undefined,
      (fields: Record<string, { message?: string }[]>) => fields,
    )
    const [first] = Object.values(faults ?? {})
    if (first && !kind.isQuiet) tellFault(first[0]?.message ?? '请补全信息')
    return !faults
  }

  const sent = computed(() => {
    const whole = kind.toSend?.(form.value) ?? form.value
    const { bgmType, backgroundMusic } = whole
    return { ...whole, backgroundMusicModel: bgmType && backgroundMusic ? [bgmType, backgroundMusic] : [] }
  })
  const send = (record: object) =>
    callApi(requestOpenPlatform, post(kind.calls.save, record), { okCode: kind.okCode, quiet: true })

  /** A save without an answer is known by the title among the store's activities. */
  const single = useSingleSave(
    async ({ shareTitle }: ActivityForm) => {
      const query = { shareTitle, clerkIdList: [], dateType: '' as const, startTime: '', endTime: '' }
      const page = { activityTypeList: [], activityStatus: [], pageNumber: 1, pageSize: 100 }
      return mapData(await loadActivities({ ...query, ...page }), ({ content }) => content)
    },
    {
      idOf: ({ id }) => id,
      isSame: (row, wanted) =>
        row.shareTitle === wanted.shareTitle && String(row.activityType) === String(wanted.activityType),
    },
  )

  async function sendForm() {
    if (isNew.value)
      return single.save(structuredClone(JSON.parse(JSON.stringify(form.value)) as Form), () => send(sent.value))
    const mine = JSON.parse(JSON.stringify(form.value)) as Form
    const merged = await takeInChanges({ was, mine, read: () => readForm(form.value.id), labels })
    if (!merged) return undefined
    ;({ was } = merged)
    form.value = merged.mine
    return sendChange(send(sent.value))
  }

  async function save() {
    if (saving.value || loading.value) return
    saving.value = true
    try {
      if (!(await isSound())) return
      const fault = kind.check(form.value)
      if (fault) return void tellFault(fault)
      const result = await sendForm()
      if (!result) return
      if (!result.ok) return void (result.msg && (kind.isQuiet ? toast.error(result.msg) : tellFault(result.msg)))
      toast.success('保存成功')
      untouched = JSON.stringify(form.value)
      shown = undefined // what is opened next begins anew
      await router.push(paths.activities)
    } finally {
      saving.value = false
    }
  }

  return reactive({ form, control, rules: kind.rules, loading, failed, saving, isNew, sent, open, isSound, save })
}
