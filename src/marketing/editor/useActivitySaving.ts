import { computed, type Ref } from 'vue'
import { sendChange, takeInChanges, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { fitsMaskedPhone, isMaskedPhone } from '@/core/helpers/texts'
import { mapData, notSent, type CallResult } from '@/core/request'
import { loadActivities } from '../activities/activityList.api'
import type { Editable, EditorKind } from './editorKind'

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
  activityType: '活动类型',
  payPrice: '报名费用',
  bgmType: '背景音乐',
  backgroundMusic: '背景音乐',
  luckBagRightsUrl: '福袋权益',
  activityRuleEntity: '阶梯价格',
  activityText: '活动描述',
}

const texts = { activityType: () => undefined, bgmType: () => undefined }
const together = {
  activityStime: ['activityEtime'],
  activityType: ['payPrice'],
  bgmType: ['backgroundMusic'],
}

interface Opened<Form> {
  form: Ref<Form>
  /** As the service has it. */
  stored: Ref<Form>
  isNew: Ref<boolean>
  goOnWith: (id?: number) => Promise<void>
}
type Saved = { id?: number } | null
type Listed = { id: number } & Pick<Editable, 'shareTitle' | 'activityType' | 'userPhone'>

/** The next customer's activity often has the last one's title. Whoever isn't told a phone knows no better. */
function isForSame(
  { userPhone: told }: Pick<Editable, 'userPhone'>,
  { userPhone: wanted }: Pick<Editable, 'userPhone'>,
) {
  if (!told || !wanted || told === wanted || isMaskedPhone(wanted)) return true
  return isMaskedPhone(told) && fitsMaskedPhone(wanted, told)
}

/** Sends an activity: a new one once, whatever became of the answer; a stored one with what colleagues have changed. */
export function useActivitySaving<Form extends Editable>(
  kind: EditorKind<Form>,
  { form, stored, isNew, goOnWith }: Opened<Form>,
) {
  const sent = computed(() => {
    const { bgmType, backgroundMusic } = form.value
    const backgroundMusicModel = bgmType && backgroundMusic ? [bgmType, backgroundMusic] : []
    return { ...form.value, ...kind.toSend?.(form.value), backgroundMusicModel }
  })

  /** Whoever has signed up did so for this. */
  function dealOf(activity: Form) {
    const { activityType, payPrice } = { ...activity, ...kind.toSend?.(activity) }
    return [Number(activityType), Number(payPrice ?? 0)]
  }

  async function change() {
    const read = () => kind.read(String(form.value.id), stored.value)
    const merged = await takeInChanges({ was: stored.value, mine: copyOf(form.value), read, labels, texts, together })
    if (!merged) return notSent
    const { was, mine } = merged
    stored.value = was
    form.value = mine
    if (was.hasOrder && !isEqual(dealOf(mine), dealOf(was))) {
      form.value = { ...mine, activityType: was.activityType, payPrice: was.payPrice }
      toast.warning('活动刚刚有人报名，活动类型和报名费用已恢复原样。请核对后再保存')
      return notSent
    }
    const fault = kind.check(mine)
    return fault ? { ...notSent, msg: fault } : sendChange(kind.send(sent.value))
  }

  async function loadAlike({ shareTitle }: Form) {
    const query = { shareTitle, clerkIdList: [], dateType: '' as const, startTime: '', endTime: '' }
    const page = { activityTypeList: [], activityStatus: [], pageNumber: 1, pageSize: 10_000 }
    return mapData(await loadActivities({ ...query, ...page }), ({ content }) => content)
  }
  const isSame = (row: Listed, wanted: Form) =>
    row.shareTitle === wanted.shareTitle &&
    String(row.activityType) === String(wanted.activityType) &&
    isForSame(row, wanted)

  /** A save without an answer is known by the title among the store's activities. */
  const single = useSingleSave<Form, Saved, Listed>({
    load: loadAlike,
    idOf: ({ id }) => id,
    isSame,
    answerOf: (row) => row,
  })

  /** What was typed while the answer was missing is a change of the activity that was saved. */
  async function changeAdded(wanted: Form, id: number | undefined) {
    if (!id) return undefined
    const added = await kind.read(String(id), wanted)
    if (!added.ok) return notSent
    if (!isForSame(added.data, wanted)) return undefined
    stored.value = added.data
    await goOnWith(id)
    return change()
  }
  const add = () =>
    single.save(copyOf(form.value), () => kind.send(sent.value), {
      follow: ({ wanted, data, row }) => changeAdded(wanted, data?.id ?? row?.id),
    })

  /** Which activity a save has made whose answer doesn't say so: the newest of that title. */
  async function findAdded() {
    const alike = await loadAlike(form.value)
    const ids = alike.ok ? alike.data.filter((row) => isSame(row, form.value)).map(({ id }) => id) : []
    return ids.length ? Math.max(...ids) : undefined
  }

  return { sent, findAdded, send: (): Promise<CallResult<Saved>> => (isNew.value ? add() : change()) }
}
