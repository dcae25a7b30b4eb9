import { computed, reactive, ref, watch } from 'vue'
import { askToDrop } from '@/common/photo-control'
import { loadScheduleSetting, useDoorTeams, weekdayText, type SlotKind } from '@/common/slots'
import { runAction, runDelete, sendChange, takeInChanges, useLatest } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { inTurn } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { mapData, notSent, type CallResult } from '@/core/request'
import {
  endAfter,
  guestsFirst,
  hasTwins,
  rangeOf,
  sharedSlot,
  slotAfter,
  slotFrom,
  withSubSlots,
  type PlannedSlot,
} from './plannedSlot'
import { saveScheduleSetting, type SlotSource, type WeekCount } from './slots.api'

interface EditorOptions {
  source: SlotSource
  kind: () => SlotKind
  /** Shows what is wrong with the fields; true when nothing is. */
  validate: () => Promise<boolean>
}

/** The slots of one kind, a weekday at a time. */
export function useSlotEditor({ source, kind, validate }: EditorOptions) {
  const week = ref(source.weeks[0]!)
  const slots = ref<PlannedSlot[]>([])
  const stored = ref<PlannedSlot[]>([])
  const counts = ref<WeekCount[]>([])
  /** Minutes. */
  const length = ref<number | ''>('')
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const doorTeams = useDoorTeams(source.storeId)

  function slotsFrom(sent: Partial<PlannedSlot>[]) {
    const loaded = sent.map((slot) => slotFrom(slot, length.value))
    return kind() === 'shooting' ? withSubSlots(loaded, length.value) : loaded
  }

  const latest = useLatest()
  async function load() {
    state.value = 'loading'
    const replies = await latest(
      Promise.all([source.load(kind(), week.value), loadScheduleSetting(kind(), week.value, source.storeId)]),
    )
    if (!replies) return
    const [result, setting] = replies
    state.value = result.ok ? 'loaded' : 'failed'
    length.value = (setting.ok && setting.data.scheduleMinute) || ''
    stored.value = slotsFrom(result.ok ? result.data.slots : [])
    slots.value = stored.value.map((slot) => ({ ...slot }))
    counts.value = result.ok ? result.data.counts : []
  }
  watch([kind, week], load, { immediate: true })

  const isEdited = computed(() => state.value === 'loaded' && !isEqual(slots.value, stored.value))
  const mayDrop = async () => !isEdited.value || askToDrop()

  async function areSound(kept = slots.value) {
    if (!(await validate())) return false
    if (hasTwins(kept)) toast.error('存在相同时间点,请合并后继续!')
    return !hasTwins(kept)
  }

  async function showWeek(chosen: string) {
    if (!(await validate()) || !(await mayDrop())) return
    if (chosen === week.value) await load()
    else week.value = chosen
  }

  /** The slots to save, with what colleagues have added, changed and removed since the load. */
  async function takeIn(kept: PlannedSlot[]) {
    // by what a slot was at the load: a date's slots get other ids when it gets slots of its own
    const named = (list: readonly PlannedSlot[]) => ({
      slots: list.map((slot) => {
        const before = slot.id === undefined ? undefined : stored.value.find(({ id }) => id === slot.id)
        return { ...slot, name: rangeOf(before ?? slot) }
      }),
    })
    const taken = await takeInChanges({
      was: named(stored.value),
      mine: named(kept),
      read: async () => mapData(await source.load(kind(), week.value), (now) => named(slotsFrom(now.slots))),
      labels: { slots: '档期', 'slots.maximumCapacity': '最大容量' },
      texts: { 'slots.time': rangeOf },
      together: {
        'slots.time': ['serviceStartTime', 'serviceEndTime'],
        'slots.maximumCapacity': ['onlineCapacity', 'teamSchedules'],
      },
      idOf: ({ name }) => name,
    })
    return taken?.mine.slots.map((slot) => omit(slot, 'name'))
  }

  /** The places of a home visit are the door teams': where their number has changed, they are shared anew. */
  async function withShares(kept: PlannedSlot[]) {
    const placesOf = (slot: PlannedSlot) => stored.value.find(({ id }) => id === slot.id)?.maximumCapacity
    const isChanged = (slot: PlannedSlot) => slot.maximumCapacity !== placesOf(slot)
    if (kind() !== 'homeVisit' || !kept.some(isChanged)) return kept
    const teams = await doorTeams.known()
    return teams && kept.map((slot) => (isChanged(slot) ? sharedSlot(slot, teams) : slot))
  }

  async function send(kept: PlannedSlot[]): Promise<CallResult<unknown>> {
    if (state.value !== 'loaded' || !(await areSound(kept))) return notSent
    const moved = stored.value.filter(
      (slot) => slot.id && kept.some((own) => own.id === slot.id && rangeOf(own) !== rangeOf(slot)),
    )
    const question = guestsFirst(moved, '确定修改时间吗？')
    if (question && !(await ask(question))) return notSent
    const shared = await withShares(kept)
    const merged = shared && (await takeIn(shared))
    return merged && (await areSound(merged)) ? sendChange(source.save(kind(), week.value, merged)) : notSent
  }

  const turn = inTurn()
  /** A save would bring a slot back whose deletion is still on its way. */
  const afterOthers = (work: () => Promise<unknown>) => whileBusy(() => turn(work))

  /** New slots get their ids by the reload: saved again without them, they would be there twice. */
  const saving = (kept: PlannedSlot[]) => ({ send: () => send(kept), okText: true as const, after: load })

  async function remove(slot: PlannedSlot) {
    const { id } = slot
    const others = slots.value.filter((other) => (id ? other.id !== id : other !== slot))
    if (!id) {
      slots.value = others
      return
    }
    const gone = stored.value.filter((own) => own.id === id)
    if (source.remove)
      await runDelete({
        ask: guestsFirst(gone, '您确认删除吗？'),
        askTitle: '友情提示',
        send: () => source.remove!(id),
        okText: true,
        after: () => forget(id),
      })
    else if (others.length)
      await runAction({ ask: guestsFirst(gone, '您确定要删除吗？'), askTitle: '温馨提示', ...saving(others) })
    else toast.warning('所选日期至少要保留一个时间点；不接受预约时，请把最大容量设为0')
  }

  function forget(id: number | string) {
    slots.value = slots.value.filter((slot) => slot.id !== id)
    stored.value = stored.value.filter((slot) => slot.id !== id)
  }

  const copyChoices = computed(() =>
    counts.value.map(({ week: code, num }) => ({
      value: String(code),
      label: weekdayText(code),
      isPlanned: num > 0,
      disabled: num <= 0 || String(code) === week.value || !source.weeks.includes(String(code)),
    })),
  )

  async function copy(from: string) {
    if (!(await mayDrop())) return
    await runAction({
      ask: guestsFirst(stored.value, '确定同步吗？'),
      send: () => source.copy(kind(), week.value, from),
      okText: true,
      after: load,
    })
  }

  function followStart(slot: PlannedSlot) {
    if (length.value && slot.serviceStartTime) slot.serviceEndTime = endAfter(slot.serviceStartTime, length.value)
  }

  /** Not an action of a button: it runs when the field is left, and the click that left it still counts. */
  async function saveLength() {
    const result = await saveScheduleSetting(source.storeId, kind(), { week: week.value, scheduleMinute: length.value })
    if (!result.ok) return
    toast.success(result.msg)
    for (const slot of slots.value) if (!slot.serviceEndTime) followStart(slot)
  }

  return reactive({
    week,
    slots,
    length,
    state,
    isEdited,
    copyChoices,
    load,
    mayDrop,
    areSound,
    showWeek,
    add: () => slots.value.push(slotAfter(slots.value.at(-1), length.value)),
    save: () => afterOthers(() => runAction(saving(slots.value))),
    remove: (slot: PlannedSlot) => afterOthers(() => remove(slot)),
    copy: (from: string) => afterOthers(() => copy(from)),
    saveLength,
    followStart,
  })
}
